using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Items;

/// <summary>The picture of an owned item wherever a screen lists some. What a click does comes from that screen.</summary>
[Rectangle]
public abstract class Card_Base : GameObjectPool
{
    public Button imageFrame = null!;
    public Text textName = null!;
    public GameObject? objSelected;

    private string _clickSound = "";
    private Action<TItem>? _callbackCard;

    /// <summary>None while it lies in the pool.</summary>
    [RuntimeState]
    public TItem? Data { get; private set; }

    protected ResourceItem? Row { get; private set; }

    /// <summary>Whether the name stands below.</summary>
    protected abstract bool CanName { get; }

    /// <param name="clickSound">The usual one when it is empty.</param>
    public virtual void Initialize(TItem data, bool isSelected = false, bool isEquiped = false, string clickSound = "")
    {
        (Data, Row, _clickSound) = (data, data.GetData(), clickSound);
        textName.Text = Row?.name ?? "";
        textName.SetActive(CanName);
        Refresh_Frame();
        Refresh_Selected(isSelected);
    }

    /// <summary>Hears clicks; without anybody to hear them a card does nothing.</summary>
    public void InitCallback(Action<TItem>? card) => _callbackCard = card;

    public void Refresh_Selected(bool value) => objSelected?.SetActive(value);

    public void OnClickToCard()
    {
        if (_callbackCard == null || Data == null)
            return;
        if (_clickSound == "")
            GameManager.Get().Play_Sub();
        else
            GameManager.Get().PlayFX(_clickSound);
        _callbackCard(Data);
    }

    public override void Initialize() { }

    public override void Release() => (Data, Row, _callbackCard) = (null, null, null);

    /// <summary>Shows the picture in the colours of its grade; what is in no table has neither.</summary>
    protected abstract void Refresh_Frame();
}
