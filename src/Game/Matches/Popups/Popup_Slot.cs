using System.Globalization;
using Hubbub.Engine.Rendering;
using Hubbub.Engine.Tweens;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>Three reels with things to hide as. A player who cannot decide within ten seconds gets one of them by chance.</summary>
public sealed class Popup_Slot : UIPopup
{
    /// <summary>The choice falls a hundredth of a second early rather than late.</summary>
    private const float ClockRate = 1.001f;

    private const float SecondsToPick = 10,
        SecondsBetweenReels = 0.1f,
        SpinSeconds = 0.6f;
    private const int MiddleImage = 1,
        FirstPicture = 200001,
        NumberOfPictures = 70,
        PictureOffset = 10000;

    private static readonly HostLocal<Popup_Slot?> Current = new();

    /// <summary>What turns: a strip of pictures, of which the second one stands in the window at the end.</summary>
    public RectTransform[] reels = [];

    public Text[] slotName = [];

    public Button slot1Button = null!,
        slot2Button = null!,
        slot3Button = null!;

    public Text remainingTimeText = null!;

    private Vector2 _rest;
    private float selectTime = SecondsToPick;
    private bool isSelectSlot;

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
        selectTime = SecondsToPick;
        isSelectSlot = false;
        for (var i = 0; i < reels.Length; i++)
        {
            slotName[i].Text = LocalizerUtility.L($"hide_{objects[i]}");
            RandomSlotImage(objects[i], reels[i].GameObject.GetComponentsInChildren<Image>());
        }
        StopRoutines();
        Run(Spin());
    }

    public void On_Slot1() => SelectSlot(0, reroll: false);

    public void On_Slot2() => SelectSlot(1, reroll: false);

    public void On_Slot3() => SelectSlot(2, reroll: false);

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
        if (isSelectSlot)
            return;
        selectTime = Math.Max(0, selectTime - Time.Delta * ClockRate);
        remainingTimeText.Text = ((int)selectTime).ToString(CultureInfo.InvariantCulture);
        if (selectTime > 0)
            return;
        isSelectSlot = true;
        SelectSlot(Host.Current.Random.Next(reels.Length), reroll: false);
    }

    /// <summary>Fills one reel: the offered object, and around it pictures by chance.</summary>
    public static void RandomSlotImage(int id, IReadOnlyList<Image> images)
    {
        for (var i = 0; i < images.Count; i++)
            images[i].Sprite = PictureOf(i == MiddleImage ? id - PictureOffset : FirstPicture + Host.Current.Random.Next(NumberOfPictures));
    }

    private static Sprite? PictureOf(int number) => Utility.LoadResource<Sprite>($"Units/HideAndSeek/{number}.png");

    private IEnumerator<Wait?> Spin()
    {
        GameManager.Get().PlayFX("SFX_UI_Skill_Roulette");
        SetReady(false);
        foreach (var reel in reels)
        {
            reel.KillTweens();
            reel.AnchoredPosition = StartOf(reel);
        }
        foreach (var reel in reels)
        {
            yield return Wait.Seconds(SecondsBetweenReels);
            reel.TweenAnchoredPosition(_rest, SpinSeconds).Ease(Ease.BackOut, 0.8f);
        }
        SetReady(true);
    }

    /// <summary>With the last picture in the window: nobody sees what it will be before it has turned.</summary>
    private Vector2 StartOf(RectTransform reel)
    {
        var pictures = reel.Children.Count;
        return _rest + new Vector2(0, reel.Size.Y * (pictures - 1 - MiddleImage) / pictures);
    }

    private void SetReady(bool isReady)
    {
        slot1Button.Interactable = slot2Button.Interactable = slot3Button.Interactable = isReady;
        foreach (var name in slotName)
            name.Enabled = isReady; // it keeps its place, so that the buttons do not move
    }

    public void SelectSlot(int slotNum, bool reroll)
    {
        if (Room.Get()?.mode != RoomMode.HIDEANDSEEK)
        {
            Hide(null); // no other mode takes a pick, and the dialog has no other way out
            return;
        }
        var pick = new SelectObject { select_slot = slotNum, re_roll = reroll };
        EdgeClient.Get().Ask<SelectObject.Result>(pick, withLoading: true, onReply: HandleAnswer);
    }

    private void HandleAnswer(SelectObject.Result? answer)
    {
        if (!IsAlive)
            return;
        if (answer is { re_roll: true })
            Init((int)answer.select_slot1, (int)answer.select_slot2, (int)answer.select_slot3);
        else
            Hide(null);
    }
}
