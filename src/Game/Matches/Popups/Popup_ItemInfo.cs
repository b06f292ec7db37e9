/*
 * Shows the player's name, unit and match numbers, and keeps them current through events.
 * ShowLooks puts the unit on a UnitStage, kept in _mirror, on creation and whenever the unit's
 * looks change. Refresh writes the name and the rows of numbers when the player's data changes,
 * and leaves the stage alone.
 */
using Hubbub.Engine.Animation;
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>The player beside the things in the bag: the present looks, and the deeds of this match.</summary>
public sealed class Popup_ItemInfo : UIPopup
{
    /// <summary>A <see cref="UnitStage"/>.</summary>
    public Template stage = null!;

    public RawImage goUnit = null!;
    public Text txtName = null!;
    public OptionUI prefab = null!;

    private UnitStage? _mirror;

    public override void Refresh()
    {
        if (MyPlayer.Get() is not { } player)
            return;
        GlobalUtility.ShowName(txtName, $"Lv{player.@public.level} {player.@public.name}", player.@public.nameColor);
        ShowActions();
    }

    public override void HandleEvent(GameEvent e)
    {
        if (e.type == GameEventType.MY_UNIT_RES_UNIT_CHANGED)
            ShowLooks(); // perhaps bitten meanwhile
        else if (e.type is GameEventType.MY_PLAYER_UPDATED or GameEventType.MY_ROOM_PLAYER_UPDATED)
            Refresh();
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        ShowLooks();
    }

    private void ShowLooks()
    {
        // Without a match scene or a unit there is nothing to mirror, and the picture's parent is
        // hidden.
        var unit = Match.Scene == null ? null : MyPlayerUnit.Get()?.resUnit;
        goUnit.Transform.Parent!.GameObject.SetActive(unit != null);
        if (unit == null)
            return;
        // The stage is made for the first unit there is to show; later calls reuse it and only
        // bring the new looks.
        if (_mirror == null)
        {
            _mirror = stage.Create<UnitStage>();
            managedObjects.Add(_mirror.GameObject);
            _mirror.ShowIn(goUnit);
        }
        _mirror.Bring(unit, ResourceItem.GetByUnitID(unit.id), MyPlayer.Get()?.tplayer.clothes);
        _mirror.place.GameObject.GetComponentInChildren<Animator>()?.Set("Grounded", true);
    }

    private void ShowActions()
    {
        // The rows of the last call go first, or each refresh would add another set. Since this
        // precedes the return below, no old rows stay when there is no match data.
        ItemWidgets.RemoveCopies(prefab.GameObject);
        if (Room.Get() is not { } room || room.myTRoomPlayer.game is not { } game)
            return;
        // Columns with an empty heading get no row.
        foreach (var (heading, number) in ScoreColumns.Of(room, game))
            if (heading != "")
                prefab.Clone(prefab.Transform.Parent, active: true).Show("star", heading, number);
    }
}
