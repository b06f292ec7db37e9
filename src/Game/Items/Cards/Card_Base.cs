using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Items;

/// <summary>Shows one owned item in a list. What a click does comes from the screen that owns the card.</summary>
[Rectangle]
public abstract class Card_Base : GameObjectPool
{
    public Text textName = null!;
    public Panel imageFrame = null!;
    public Image imageIcon = null!;
    public GameObject? objSelected;
    public Button? imageButton_Lock;

    /// <summary>One for each level.</summary>
    public GameObject[] objStars = [];

    public GameObject? objStarParent;

    // The icons of the lock button.
    public string spriteLock = "";
    public string spriteUnlock = "";

    private Action<TItem>? callbackCard;
    private Action<TItem>? callbackLock;
    private string clickSoundString = "";

    /// <summary>Null while the card lies in the pool.</summary>
    [RuntimeState]
    public TItem? Data { get; private set; }

    [RuntimeState]
    public bool isSelected { get; private set; }

    protected ResourceItem? resourceData { get; private set; }

    protected bool HasCallback => callbackCard != null;

    /// <summary>The grade that colours the frame; null for kinds that have none.</summary>
    protected int? FrameGrade =>
        resourceData is { } row && (HasLevels(row.type) || row.type == ResourceItem.Type.ZOMBIE_AVATAR) ? row.grade : null;

    public override void Initialize() => isSelected = false;

    public override void Release()
    {
        Data = null;
        resourceData = null;
        callbackCard = null;
    }

    /// <summary>An item without a table row gives an empty card, so that a pooled one never shows its last item.</summary>
    /// <param name="clickSoundString">Empty for the usual click.</param>
    public virtual void Initialize(TItem data, bool isSelected = false, bool isEquiped = false, string clickSoundString = "")
    {
        this.clickSoundString = clickSoundString;
        Data = data;
        resourceData = data.GetData();
        Refresh_Frame();
        Refresh_Icon();
        Refresh_Name();
        Refresh_ButtonLockButton();
        Refresh_Stars();
        Refresh_Selected(isSelected);
    }

    /// <summary>Takes the card's click and then the lock's; those left out are cleared.</summary>
    public virtual void InitCallback(params Action<TItem>?[]? callbacks)
    {
        callbackCard = callbacks?.ElementAtOrDefault(0);
        callbackLock = callbacks?.ElementAtOrDefault(1);
        imageButton_Lock?.Interactable = callbackLock != null;
    }

    public void Refresh_Selected(bool value)
    {
        isSelected = value;
        objSelected?.SetActive(value);
    }

    public void Refresh_ButtonLockButton()
    {
        SetButtonLockButton(resourceData is { } row && (HasLevels(row.type) || ResourceItem.IsBadge(row.type)));
        imageButton_Lock?.Icon = Data is { locked: true } ? spriteLock : spriteUnlock;
    }

    public void SetButtonLockButton(bool active) => imageButton_Lock?.SetActive(active);

    public void OnClickToCard()
    {
        if (callbackCard == null || Data == null)
            return;
        if (clickSoundString == "")
            GameManager.Get().Play_Sub();
        else
            GameManager.Get().PlayFX(clickSoundString);
        callbackCard(Data);
    }

    public void OnClickToLock()
    {
        GameManager.Get().Play_Sub();
        if (Data != null)
            callbackLock?.Invoke(Data);
    }

    protected abstract void Refresh_Frame();

    protected abstract bool CanName();

    protected virtual void Refresh_Icon() => imageIcon.Sprite = Data?.GetSprite();

    protected virtual void Refresh_Name()
    {
        textName.SetActive(CanName());
        if (resourceData is not { } row)
            textName.Text = "";
        else if (Data!.count > 1 && !ResourceItem.IsInventoryItem(row.type) && row.type != ResourceItem.Type.COIN)
            textName.Text = $"{row.name} {Data.count}";
        else
            textName.Text = row.name;
    }

    private static bool HasLevels(ResourceItem.Type type) =>
        type == ResourceItem.Type.AVATAR || ResourceItem.IsGear(type) || ResourceItem.IsAccessory(type, includeTrail: false);

    private void Refresh_Stars()
    {
        objStarParent?.SetActive(resourceData is { } row && HasLevels(row.type));
        for (var i = 0; i < objStars.Length; i++)
            objStars[i].SetActive(i < Data!.level);
    }
}
