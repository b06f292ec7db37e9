using Hubbub.Engine.UI;

namespace Hubbub.Game.Items;

/// <summary>The full card: name, grade and level, and whether the item is worn, locked or rented.</summary>
public sealed class Card_Item : Card_Base
{
    /// <summary>The second frame, of trails.</summary>
    public GameObject imageFrame_2 = null!;

    /// <summary>Plays an emotion that the worn avatar can do.</summary>
    public GameObject objButton_Emotion = null!;

    /// <summary>Stands in for the icon of name tags and name colours, with the player's own name on it.</summary>
    public Image? imageNameTag;

    public Text? txtMyName;
    public GameObject? imageEquip;
    public GameObject? imageNFT;
    public GameObject? imageOld;
    public GameObject? imagePve;

    /// <summary>The skill that comes with an avatar's weapon.</summary>
    public Image? imageJob;

    public GameObject? objectJob;

    /// <summary>Covers the card while it cannot be chosen.</summary>
    public GameObject? block;

    public Button? btn;

    /// <summary>The time that a rented item has left.</summary>
    public GameObject? object_day;

    public TextOfTime? text_day;

    /// <summary>Holds effects in front of the card.</summary>
    public Transform Zero_Root = null!;

    /// <summary>Holds effects behind the card.</summary>
    public Transform? Back_Root;

    /// <summary>The card's body, which a reveal scales.</summary>
    public Transform Main_Root = null!;

    /// <summary>The grade as a number of dots, for those who cannot tell the colours apart.</summary>
    public Dots? gradeDots;

    /// <summary>The amount of gold, which its name line does not carry.</summary>
    public Panel? amount;

    public float nametagScale = 1;

    private Action<TItem>? callbackEmotion;

    public static Card_Item Spawn(Transform parent) =>
        ObjectPoolManager.LoadGameObject("Commons/Card_Item", parent)!.GetComponent<Card_Item>()!;

    public override void Initialize(TItem data, bool isSelected = false, bool isEquiped = false, string clickSoundString = "")
    {
        base.Initialize(data, isSelected, isEquiped, clickSoundString);
        Refresh_ButtonEmotion();
        Refresh_Equiped(isEquiped);
        Refresh_TagImage();
        Refresh_Day();
    }

    /// <summary>The third callback hears the emotion's play button.</summary>
    public override void InitCallback(params Action<TItem>?[]? callbacks)
    {
        base.InitCallback(callbacks);
        callbackEmotion = callbacks?.ElementAtOrDefault(2);
        Refresh_Button();
    }

    public override void Release()
    {
        base.Release();
        SetActiveBlock(false);
    }

    public void Refresh_Equiped(bool value) => imageEquip?.SetActive(value);

    public void SetActiveBlock(bool active)
    {
        block?.SetActive(active);
        Refresh_Button();
    }

    /// <summary>Returns what is left of a reveal to the pool.</summary>
    public void RemoveEffect() => HideEffects(Back_Root);

    public void OnClickToPlay()
    {
        GameManager.Get().PlayClick();
        if (Data != null)
            callbackEmotion?.Invoke(Data);
    }

    internal static void HideEffects(Transform? root)
    {
        foreach (var child in root?.Children.ToArray() ?? [])
            child.GameObject.GetComponent<EffectController>()?.Hide();
    }

    protected override bool CanName() => true;

    protected override void Refresh_Frame()
    {
        var frame = GradeColors.Paint(imageFrame, FrameGrade);
        imageFrame_2.SetActive(resourceData?.type == ResourceItem.Type.TRAIL);
        gradeDots?.Count = frame == null ? 0 : FrameGrade!.Value + 1;
        gradeDots?.Color = frame?.Edge;
        gradeDots?.Transform.Parent!.GameObject.SetActive(frame != null);
    }

    protected override void Refresh_Icon()
    {
        var showsName = resourceData?.type is ResourceItem.Type.NAME_COLOR or ResourceItem.Type.NAMETAG;
        imageIcon.Enabled = !showsName;
        imageNameTag?.SetActive(showsName);
        txtMyName?.SetActive(showsName);
        if (!showsName)
        {
            base.Refresh_Icon();
            return;
        }
        var nametag = resourceData!.type == ResourceItem.Type.NAMETAG ? resourceData : ResourceItem.Get(ItemIDs.DEFAULT_NAMETAG);
        if (imageNameTag != null)
            GameUtility.LayoutNametag(nametag, imageNameTag, nametagScale);
        txtMyName?.Text = GlobalUtility.ColorfyName(MyPlayer.Get()?.@public.name ?? "", resourceData.color);
    }

    protected override void Refresh_Name()
    {
        base.Refresh_Name();
        amount?.SetActive(resourceData?.type == ResourceItem.Type.COIN && Data!.count > 0);
        amount?.Label = Utility.ToMoneyNum(Data!.count);
    }

    /// <summary>A card that is only there to be looked at is no stop for the keyboard.</summary>
    private void Refresh_Button() => btn?.Interactable = HasCallback && block?.ActiveSelf != true;

    private void Refresh_ButtonEmotion() =>
        objButton_Emotion.SetActive(
            resourceData is { type: ResourceItem.Type.AVATAR_EMOTION } emotion
                && emotion.IsEmotionFor(MyPlayer.Get()?.@public.avatar?.GetData())
        );

    private void Refresh_TagImage()
    {
        imagePve?.SetActive(resourceData?.ContainsTag(Tag.PVE_ITEM) == true);
        imageOld?.SetActive(resourceData?.ContainsTag(Tag.OLD_ITEM) == true);
        imageNFT?.SetActive(resourceData?.ContainsTag(Tag.NFT_ITEM) == true);
        var job = ResourceSkill.Get((int)Data!.avatar_weapon);
        objectJob?.SetActive(job != null);
        imageJob?.Sprite = job?.sprite;
    }

    private void Refresh_Day()
    {
        var (days, untilAt) = (Data!.days, Data.untilAt);
        var isRented = days >= 1 || untilAt != 0;
        object_day?.SetActive(isRented);
        if (isRented)
            text_day?.Show(now =>
                Utility.ToPrettyFormat(
                    untilAt != 0 ? TimeSpan.FromSeconds(untilAt - now) : TimeSpan.FromDays(Math.Min(days, TimeSpan.MaxValue.Days))
                )
            );
    }
}
