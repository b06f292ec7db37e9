/*
 * Lets the player fill a row of slots with free pins and sends them off as one merge request.
 * Clicks on offered and on chosen cards both end in OnSelected, which changes _chosen, and Refresh
 * then rebuilds both sets of cards from that list.
 */
using Hubbub.Engine.UI;

namespace Hubbub.Game.Inventory;

/// <summary>Makes one better pin of three of a kind.</summary>
[PopupFolder("Inventory")]
public sealed class Popup_Inventory_Merger : UIPopup_Base
{
    /// <summary>Where the chosen pins lie.</summary>
    public Transform[] imageBadge_Merger = [];

    public Transform badges = null!;
    public GameObject textEmpty = null!;
    public Button buttonMerge = null!;

    private readonly SmallCards _offered = new(),
        _chosenCards = new();

    /// <summary>In the order of choosing.</summary>
    private readonly List<long> _chosen = [];

    public override void Initialize()
    {
        base.Initialize();
        _chosen.Clear();
        Refresh();
    }

    public override void Release()
    {
        base.Release();
        _offered.Clear();
        _chosenCards.Clear();
    }

    public override void HandleEvent(GameEvent e)
    {
        if (e.type == GameEventType.MY_PLAYER_UPDATED)
            RefreshSoon();
    }

    public override void Refresh()
    {
        var owned = Panel_Inventory_Badge.Free.ToList();
        // Drops pins that are no longer free, such as those just merged. The lookup of each chosen
        // pin below relies on this to find a match.
        _chosen.RemoveAll(id => !owned.Exists(badge => badge.id == id));

        _offered.Clear();
        foreach (var badge in owned)
            _offered.Add(badges, badge, OnSelected, _chosen.Contains(badge.id));
        _chosenCards.Clear();
        foreach (var (i, id) in _chosen.Index())
            _chosenCards.Add(imageBadge_Merger[i], owned.Find(badge => badge.id == id)!, OnSelected);
        // The request needs every slot filled, so the button opens at exactly that count.
        buttonMerge.Interactable = _chosen.Count == imageBadge_Merger.Length;
        textEmpty.SetActive(owned.Count == 0);
    }

    public void OnClickToReset()
    {
        GameManager.Get().Play_Sub();
        _chosen.Clear();
        Refresh();
    }

    public void OnClickToMerger()
    {
        GameManager.Get().Play_Sub();
        GameManager
            .Get()
            .SpawnPopup_Alert(Popup_Alert.Type.YES_NO, LocalizerUtility.L("AlertMergeBadges"), answer =>
            {
                if (answer == 0)
                    return;
                // The first chosen pin is the item of the request, and the full list, that pin
                // included, goes along as materials.
                UpgradePanel.Send(_chosen[0], UpgradeItemType.BADGE_MERGER, _chosen, static result => Popup_GotItems.Open(result.addItems));
            });
    }

    private void OnSelected(TItem data)
    {
        // A chosen pin is taken out, another is added while a slot is free. With three slots
        // filled, a click on a fourth pin changes nothing, which also keeps the slot index in
        // Refresh within range.
        if (!_chosen.Remove(data.id) && _chosen.Count < imageBadge_Merger.Length)
            _chosen.Add(data.id);
        Refresh();
    }
}
