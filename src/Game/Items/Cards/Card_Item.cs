using Hubbub.Engine.Tweens;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Items;

/// <summary>The full card: how good the item is, how many there are, and whether it is worn, locked or borrowed.</summary>
public sealed class Card_Item : Card_Base
{
    public GameObject imageEquip = null!;
    public GameObject imageButton_Lock = null!;

    /// <summary>For an owner who knows what the player has not seen yet.</summary>
    public GameObject objNew = null!;

    /// <summary>Covers the card while it cannot be chosen.</summary>
    public GameObject block = null!;

    /// <summary>The time that a borrowed item stays.</summary>
    public GameObject object_day = null!;

    public Text text_day = null!;

    /// <summary>The player's own name, on a name tag or in a colour.</summary>
    public Text txtMyName = null!;

    /// <summary>The weapon that belongs to an avatar.</summary>
    public Image imageJob = null!;

    /// <summary>It came with the player's wallet or from an event of old days, or it helps in PvE.</summary>
    public GameObject imageNFT = null!,
        imageOld = null!,
        imagePve = null!;

    /// <summary>Lies over the card of an emotion that the avatar can show.</summary>
    public GameObject objButton_Emotion = null!;

    public Particles sparks = null!;

    /// <summary>There is room for the name below the card.</summary>
    public bool showsName;

    private Action<TItem>? _callbackEmotion;

    protected override bool CanName => showsName;

    public static Card_Item? Spawn(Transform parent) =>
        ObjectPoolManager.LoadGameObject("Commons/Card_Item", parent)?.GetComponent<Card_Item>();

    public override void Initialize(TItem data, bool isSelected = false, bool isEquiped = false, string clickSound = "")
    {
        base.Initialize(data, isSelected, isEquiped, clickSound);
        imageEquip.SetActive(isEquiped);
        imageJob.Sprite = ResourceSkill.Get((int)data.avatar_weapon)?.sprite;
        imageJob.SetActive(imageJob.Sprite != null);
        objButton_Emotion.SetActive(
            Row?.type == ResourceItem.Type.AVATAR_EMOTION && Row.IsEmotionFor(MyPlayer.Get()?.@public.avatar?.GetData())
        );
        imageNFT.SetActive(Row?.ContainsTag(Tag.NFT_ITEM) == true);
        imageOld.SetActive(Row?.ContainsTag(Tag.OLD_ITEM) == true);
        imagePve.SetActive(Row?.ContainsTag(Tag.PVE_ITEM) == true);
        Refresh_ButtonLockButton();
        Refresh_Name();
        Refresh_Day();
    }

    /// <param name="emotion">Hears that the player wants to see an emotion.</param>
    public void InitCallback(Action<TItem>? card, Action<TItem>? emotion)
    {
        InitCallback(card);
        _callbackEmotion = emotion;
    }

    /// <summary>The owner has locked or unlocked the item.</summary>
    public void Refresh_ButtonLockButton() => imageButton_Lock.SetActive(Data is { locked: true });

    public void SetActiveBlock(bool active)
    {
        block.SetActive(active);
        imageFrame.Interactable = !active;
    }

    public void OnClickToPlay()
    {
        if (Data != null)
            _callbackEmotion?.Invoke(Data);
    }

    /// <summary>Pops up; good things do it in a shower of their colour.</summary>
    public void Reveal(float seconds)
    {
        sparks.Colors = [GradeColors.Edge(Row?.grade ?? 0), Color.White];
        sparks.SetActive(true);
        imageFrame.Transform.TweenScale(1, seconds).From(0.3f).Ease(Ease.BackOut, 1.6f);
    }

    public override void Release()
    {
        base.Release();
        _callbackEmotion = null;
        showsName = false;
        objNew.SetActive(false);
        SetActiveBlock(false);
        sparks.SetActive(false);
    }

    protected override void Refresh_Frame() => imageFrame.GetComponent<CardFace>()!.Show(Row?.grade ?? 0, Row?.sprite, NoteOf(Data!, Row));

    private static string NoteOf(TItem data, ResourceItem? row) =>
        row == null || row.type == ResourceItem.Type.COIN ? ""
        : !ResourceItem.IsInventoryItem(row.type)
            ? data.count > 1 ? LocalizerUtility.L("Count_F", data.count)
                : ""
        : data.level > 0 ? $"+{data.level}"
        : "";

    private void Refresh_Name()
    {
        var isAboutNames = Row?.type is ResourceItem.Type.NAMETAG or ResourceItem.Type.NAME_COLOR;
        txtMyName.SetActive(isAboutNames);
        if (isAboutNames)
            txtMyName.Text = GlobalUtility.ColorfyName(MyPlayer.Get()?.@public.name ?? "", Row!.color);
    }

    private void Refresh_Day()
    {
        object_day.SetActive(Data!.days > 0 || Data.untilAt != 0);
        var left =
            Data.untilAt != 0
                ? Utility.FromSeconds(Data.untilAt) - Time.UtcNow
                : TimeSpan.FromDays(Math.Clamp(Data.days, 0, TimeSpan.MaxValue.Days));
        text_day.Text = Utility.ToPrettyFormat(left);
    }
}
