using System.Globalization;
using Hubbub.Engine.Rendering;
using Hubbub.Engine.Tweens;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>Three reels with things to hide as. Whoever cannot decide within ten seconds gets one of them by chance.</summary>
public sealed class Popup_Slot : UIPopup
{
    private const float SecondsToPick = 10,
        ReelPause = 0.1f,
        SpinSeconds = 0.9f;
    private const int Offered = 1,
        FirstPicture = 200001,
        Pictures = 18,
        PictureOffset = 10000;

    private static readonly HostLocal<Popup_Slot?> Current = new();

    /// <summary>What turns: a strip of pictures, of which the second one stands in the window at the end.</summary>
    public RectTransform[] reels = [];

    public Text[] slotName = [];
    public Button[] slotButtons = [];
    public Text remainingTimeText = null!;

    private Vector2 _rest;
    private float _selectTime = SecondsToPick;
    private bool _isSelectSlot;

    /// <summary>None while nothing is offered.</summary>
    public static Popup_Slot? Get() => Current.Value.OrNull();

    public static void Handle(ChangeObject offer)
    {
        if (offer.playerID == -1)
            Get()?.Hide(null);
        else if (offer.playerID == MyPlayerUnit.Get()?.tunit.id)
            (Get() ?? GameManager.Get().ShowPopup<Popup_Slot>())?.Init(
                (int)offer.change_slot1,
                (int)offer.change_slot2,
                (int)offer.change_slot3
            );
    }

    public void Init(params ReadOnlySpan<int> objects)
    {
        Current.Value = this;
        (_selectTime, _isSelectSlot) = (SecondsToPick, false);
        for (var i = 0; i < reels.Length; i++)
        {
            slotName[i].Text = LocalizerUtility.L($"hide_{objects[i]}");
            Fill(reels[i], objects[i]);
        }
        Run(Spin());
    }

    public void OnSlot(int slot) => SelectSlot(slot, reroll: false);

    public void On_ReRoll() => SelectSlot(0, reroll: true);

    protected override void OnCreate()
    {
        base.OnCreate();
        _rest = reels[0].AnchoredPosition;
    }

    protected override void OnUpdate()
    {
        if (MyPlayerUnit.Get() is { tunit.dead: true })
        {
            Hide(null);
            return;
        }
        if (_isSelectSlot)
            return;
        _selectTime = Math.Max(0, _selectTime - Time.Delta);
        remainingTimeText.Text = ((int)_selectTime).ToString(CultureInfo.InvariantCulture);
        if (_selectTime > 0)
            return;
        _isSelectSlot = true;
        OnSlot(Random.Shared.Next(reels.Length));
    }

    private static void Fill(RectTransform reel, int offered)
    {
        var images = reel.GameObject.GetComponentsInChildren<Image>();
        for (var i = 0; i < images.Count; i++)
            images[i].Sprite = PictureOf(i == Offered ? offered - PictureOffset : FirstPicture + Random.Shared.Next(Pictures));
    }

    private static Sprite? PictureOf(int number) => Utility.LoadResource<Sprite>($"Units/HideAndSeek/{number}.png");

    private IEnumerator<Wait?> Spin()
    {
        GameManager.Get().PlayFX("SFX_UI_Skill_Roulette");
        SetReady(false);
        var last = default(Tween);
        foreach (var reel in reels)
        {
            yield return Wait.Seconds(ReelPause);
            reel.KillTweens();
            reel.AnchoredPosition = _rest;
            last = reel.TweenAnchoredPosition(_rest, SpinSeconds).From(_rest + new Vector2(0, reel.Size.Y)).Ease(Ease.BackOut, 0.8f);
        }
        yield return last;
        SetReady(true);
    }

    private void SetReady(bool isReady)
    {
        foreach (var button in slotButtons)
            button.Interactable = isReady;
        foreach (var name in slotName)
            name.SetActive(isReady);
    }

    private void SelectSlot(int slot, bool reroll)
    {
        if (Room.Get()?.mode != RoomMode.HIDEANDSEEK)
            return;
        EdgeClient
            .Get()
            .SendPacket(
                new SelectObject { select_slot = slot, re_roll = reroll },
                reply =>
                {
                    if (!IsAlive)
                        return;
                    if (reply?.Get<SelectObject.Result>() is { re_roll: true } next)
                        Init((int)next.select_slot1, (int)next.select_slot2, (int)next.select_slot3);
                    else
                        Hide(null);
                },
                withLoading: true
            );
    }
}
