using Hubbub.Engine.Animation;
using Hubbub.Engine.Rendering;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>One buff of an offer: pictures rush by like a slot machine's until that of the buff stays.</summary>
public sealed class Popup_LevelUp_Cell : UICell
{
    private const int ResultReel = 1;

    // The picks that the pause popup lists: all PvE buffs but the short invincibility
    private const int FirstListed = 80001;
    private const int LastListed = 80199;
    private const int NotListed = 80012;

    public Image[] img_Slot = [];
    public List<Sprite> sp_RandSlot = [];
    public Button btn_Select = null!;
    public Animator? animator;
    public Text txt_BuffName = null!;

    /// <summary>Marks the cell whose tooltip is shown.</summary>
    public GameObject img_Button_Tip_On = null!;

    /// <summary>The player has chosen it before it could be chosen.</summary>
    public GameObject objAwaited = null!;

    private Action? action;
    private ResourceBuff? buff;
    private Routine? cor;

    public int buffId { get; private set; } = -1;

    /// <param name="action">Runs after the pick.</param>
    public void Init(int selectId, Action? action)
    {
        this.action = action;
        buffId = selectId;
        buff = ResourceBuff.Get(buffId);
        txt_BuffName.Text = "";
        txt_BuffName.SetActive(false);
        btn_Select.Interactable = false;
        SetActiveButtonTipOn(false);
        objAwaited.SetActive(false);

        foreach (var reel in img_Slot)
            reel.Sprite = sp_RandSlot[Host.Current.Random.Next(sp_RandSlot.Count)];
        img_Slot[ResultReel].Sprite = buff == null ? sp_RandSlot[0] : buff.sprite;
        animator?.Rebind();
        animator?.Play("slot");
        cor?.Stop();
        cor = Run(WaitBuffSlot());
    }

    public void SelectBuff()
    {
        EdgeClient.Get().SendPacket(new SetAddBuff { buffID = buffId });
        if (buffId is >= FirstListed and <= LastListed and not NotListed)
            MyPlayerUnit.Get()?.pvebuffLsit.Add(buffId);
        action?.Invoke();
    }

    public void SetActiveButtonTipOn(bool active) => img_Button_Tip_On.SetActive(active);

    public string GetBuffDesc() => buff?.desc ?? "";

    private IEnumerator<Wait?> WaitBuffSlot()
    {
        yield return Wait.RealSeconds(Popup_LevelUp.RollSeconds);
        btn_Select.Interactable = true;
        txt_BuffName.SetActive(true);
        if (buff != null)
            txt_BuffName.Text = LocalizerUtility.L(buff.name);
    }
}
