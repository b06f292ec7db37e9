/*
 * Leads a new player through seven steps of text in the lobby. Initialize hides the contents and
 * waits for the notices to close; TutorialUpdate then runs Tutorial01 to Tutorial07 in turn, each
 * only while currentTutorialIndex equals its place. The player's clicks raise that index, which
 * both ends the waiting step and lets the next one begin. copy_Transform holds the controls of the
 * present step above the dimming, so it has to be empty again before the next step frames its own.
 * While _target is alive, OnLateUpdate pushes the speech box off it.
 */
using Hubbub.Engine.Services;
using Hubbub.Engine.Templates;
using Hubbub.Engine.Tweens;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Lobby;

/// <summary>
/// Shows a new player the way from the play button into a match, once for each player id. It begins when the notices are closed, and ends
/// early when a control on the way is missing.
/// </summary>
public sealed class Popup_LobbyTutorial : UIPopup_Base
{
    /// <summary>
    /// Places in focusBox, not step numbers: steps 2 and 7 frame nothing, so step 3 uses box 1 and
    /// step 6 uses box 4.
    /// </summary>
    private const int FocusIndexTutorial01 = 0,
        FocusIndexTutorial03 = 1,
        FocusIndexTutorial04 = 2,
        FocusIndexTutorial05 = 3,
        FocusIndexTutorial06 = 4;

    private const float MoveSeconds = 0.3f,
        PauseAfterText = 0.1f,
        RoomAroundTarget = 24,
        RoomForPointer = 100; // it hovers over the frame

    public RectTransform dialogue_Box = null!;
    public Text txt_dialogue = null!;
    public GameObject alphaBack = null!;
    public Button buttonNext = null!;

    /// <summary>Lies above the dimming, and covers the same area as the lobby's menus; the controls that a step is about go here.</summary>
    public RectTransform copy_Transform = null!;

    public FocusBox[] focusBox = [];

    /// <summary>
    /// Counts the player's advances from zero and so names the step that may run. It has to rise by
    /// exactly one in a step; a rise of two would pass over the next one.
    /// </summary>
    private int currentTutorialIndex;

    /// <summary>What the player has to click now. The speech box makes way for it, whatever shape the window has.</summary>
    private RectTransform? _target;

    /// <summary>Whether the player has yet to see it.</summary>
    public static bool IsWanted => Preferences.GetInt(ClearKey) != 1;

    private static string ClearKey => $"Lobby_Tutorial_Clear_{MyPlayer.Get()?.id}";
    private static Popup_PVEMode? Stages => GameManager.Get().GetPopup<Popup_PVEMode>();

    public override void Initialize()
    {
        base.Initialize();
        // Stays hidden until Tutorial01 shows it, as the notices may be open for any length of
        // time.
        contents!.SetActive(false);
        if (!IsWanted)
        {
            // The override below does nothing, so closing has to go through the base.
            base.Hide();
            return;
        }
        currentTutorialIndex = 0;
        for (var i = 0; i < focusBox.Length; i++)
            SetActiveFocusBox(i, false);
        Run(WaitCloseNotice());
    }

    /// <summary>Only its last step closes it.</summary>
    public override void Hide() { }

    public void OnClickToNext() => currentTutorialIndex++;

    public void SetActiveFocusBox(int index, bool active) => focusBox.GetSafe(index)?.SetActive(active);

    /// <summary>
    /// Empties the whole layer, the real play button included if it still hangs there; that is why
    /// Tutorial01 takes it home first.
    /// </summary>
    public void DestroyCopyObject()
    {
        foreach (var copy in copy_Transform.Children.ToArray())
            copy.GameObject.Destroy();
    }

    private IEnumerator<Wait?> WaitCloseNotice()
    {
        yield return Wait.Until(static () => GameManager.Get().GetPopup<Popup_Notice>() == null);
        GameManager.Get().AddPopups(this);
        yield return Wait.For(TutorialUpdate());
    }

    /// <summary>A step that ends without the player's action leaves the index as it is, which skips all later ones.</summary>
    private IEnumerator<Wait?> TutorialUpdate()
    {
        Func<IEnumerator<Wait?>>[] steps = [Tutorial01, Tutorial02, Tutorial03, Tutorial04, Tutorial05, Tutorial06, Tutorial07];
        for (var i = 0; i < steps.Length; i++)
            if (currentTutorialIndex == i)
                yield return Run(steps[i]()); // a routine of its own: a step that fails must not leave the lobby locked
        // Also reached when a step gave up early, so leftover copies are cleared here. The key is
        // set in that case too, and this player id is not shown the tutorial again.
        DestroyCopyObject();
        Preferences.Set(ClearKey, 1);
        Preferences.Flush();
        base.Hide();
    }

    private IEnumerator<Wait?> Tutorial01()
    {
        contents!.SetActive(true);
        alphaBack.SetActive(true);
        yield return Wait.For(Say(LocalizerUtility.L("Popup_LobbyTutorial_01"), waitOnClickNext: false));
        if (
            Scene_NewLobby.instance?.Main_Manager.BottomMenu.GetGamePlayButton()
            is not { IsActiveAndEnabled: true, Transform.Parent: not null } play
        )
            yield break;

        // Both are read before the move, because SetParent changes them.
        var (home, order) = (play.Transform.Parent, play.Transform.SiblingIndex);
        play.Transform.SetParent(copy_Transform, keepWorldPlacement: false);
        play.Clicked.Add(OnClickToNext);
        // The lobby's own button is on loan here, not a copy. The finally block returns it even
        // when the routine is disposed while it waits.
        try
        {
            // Set before ShowFocus, which reads it to tell the frame that this control is to be
            // pressed.
            _target = play.GameObject.Rectangle;
            ShowFocus(FocusIndexTutorial01);
            yield return GetWaitUntil();
        }
        finally
        {
            _target = null;
            if (play.IsAlive && home.IsAlive())
            {
                // The parent comes first, since a sibling index counts among the children of the
                // present parent.
                play.Transform.SetParent(home, keepWorldPlacement: false);
                play.Transform.SiblingIndex = order;
            }
            play.Clicked.Remove(OnClickToNext);
        }
        SetActiveFocusBox(FocusIndexTutorial01, false);
    }

    private IEnumerator<Wait?> Tutorial02() => Say(LocalizerUtility.L("Popup_LobbyTutorial_02"), waitOnClickNext: true);

    private IEnumerator<Wait?> Tutorial03()
    {
        alphaBack.SetActive(true);
        buttonNext.SetActive(false);
        if (GameManager.Get().GetPopup<Popup_SelectMode>()?.GetPvEModeCell()?.Rectangle is not { } cell)
            yield break;
        cell.GameObject.GetComponentInParent<ScrollView>()?.ScrollTo(cell, MoveSeconds);
        yield return Wait.For(Say(LocalizerUtility.L("Popup_LobbyTutorial_03"), waitOnClickNext: false));
        // The cell may have been destroyed while the text was being typed, so it is checked again.
        if (cell.OrNull()?.GetComponent<Button>() is not { } button)
            yield break;

        var copy = ControlCopy.Make(cell, copy_Transform, takesClicks: true).GetComponent<Button>()!;
        copy.IsDefault = true; // Return goes on, as in the other steps
        // The real button's handlers run first; then the index rises, which ends the wait below.
        copy.Clicked.Add(() =>
        {
            button.Clicked.Invoke();
            currentTutorialIndex++;
            DestroyCopyObject();
        });
        _target = copy.GameObject.Rectangle;
        ShowFocus(FocusIndexTutorial03);
        yield return GetWaitUntil();
        _target = null;
        SetActiveFocusBox(FocusIndexTutorial03, false);
    }

    private IEnumerator<Wait?> Tutorial04()
    {
        if (Stages != null)
            yield return null; // its list makes the rows in its first frame
        // Asked again after the frame's pause, as the popup may have gone meanwhile. Without it
        // the step still shows its text.
        if (Stages is { } stages)
        {
            Copy((RectTransform)stages.tableModes.Transform.Parent!);
            // Called between the two copies, so the frame surrounds only the table modes although
            // the difficulty tab is lifted above the dimming as well.
            ShowFocus(FocusIndexTutorial04);
            Copy(stages.DifficultyTab.GameObject.Rectangle!);
        }
        // OnLateUpdate may have pushed the box aside in an earlier step. Tweens are stopped first,
        // or one still running would overwrite the position.
        dialogue_Box.KillTweens();
        dialogue_Box.AnchoredPosition = Vector2.Zero;
        yield return Wait.For(Say(LocalizerUtility.L("Popup_LobbyTutorial_04"), waitOnClickNext: true));
        SetActiveFocusBox(FocusIndexTutorial04, false);
        DestroyCopyObject();
    }

    private IEnumerator<Wait?> Tutorial05()
    {
        if (Stages is { } stages)
        {
            Copy(stages.objButton_QuckStart.GameObject.Rectangle!);
            Copy(stages.currency);
        }
        ShowFocus(FocusIndexTutorial05);
        yield return Wait.For(Say(LocalizerUtility.L("Popup_LobbyTutorial_05"), waitOnClickNext: true));
        SetActiveFocusBox(FocusIndexTutorial05, false);
        DestroyCopyObject();
    }

    private IEnumerator<Wait?> Tutorial06()
    {
        var rewards = Stages?.scrollRectReward.Content!.Children.OfType<RectTransform>().ToList() ?? [];
        rewards.ForEach(Copy);
        // Matches only when there is at least one reward. The box then moves by the height of the
        // last: 120 gives (0, 120).
        if (rewards is [.., var last])
            MoveBox(new Vector2(0, last.Height));
        ShowFocus(FocusIndexTutorial06);
        yield return Wait.For(Say(LocalizerUtility.L("Popup_LobbyTutorial_06"), waitOnClickNext: true));
        SetActiveFocusBox(FocusIndexTutorial06, false);
        MoveBox(Vector2.Zero);
        DestroyCopyObject();
    }

    /// <summary>Leaves the player at the mode that teaches the controls.</summary>
    private IEnumerator<Wait?> Tutorial07()
    {
        Stages?.Hide();
        buttonNext.Label = LocalizerUtility.L("Common_OK"); // nothing follows
        yield return Wait.For(Say(LocalizerUtility.L("Popup_LobbyTutorial_07"), waitOnClickNext: true));
        GameManager.Get().GetPopup<Popup_SelectMode>()?.OfferFirstSteps();
    }

    private IEnumerator<Wait?> Say(string text, bool waitOnClickNext)
    {
        dialogue_Box.GameObject.SetActive(true);
        buttonNext.SetActive(true);
        // An advance during the typing would come before GetWaitUntil reads the index, and the
        // wait would then ask for a second one.
        buttonNext.Interactable = false;
        yield return Wait.For(TypedText.TypeInto(txt_dialogue, text));
        yield return Wait.Seconds(PauseAfterText);
        if (waitOnClickNext)
        {
            buttonNext.Interactable = true;
            yield return GetWaitUntil();
        }
        buttonNext.SetActive(false);
    }

    /// <summary>Ends with the player's next action.</summary>
    private Wait GetWaitUntil()
    {
        // Read once, when the wait is made: from 3, it ends as soon as the index is 4.
        var index = currentTutorialIndex;
        return Wait.Until(() => currentTutorialIndex > index);
    }

    private void Copy(RectTransform source) => ControlCopy.Make(source, copy_Transform, takesClicks: false);

    /// <summary>Frames what lies above the dimming now.</summary>
    private void ShowFocus(int index)
    {
        focusBox.GetSafe(index)?.Surround(copy_Transform.Children.OfType<RectTransform>(), isToPress: _target != null);
        SetActiveFocusBox(index, true);
    }

    private void MoveBox(Vector2 fromOrigin) => dialogue_Box.TweenAnchoredPosition(fromOrigin, MoveSeconds);

    protected override void OnLateUpdate()
    {
        if (!_target.IsAlive())
            return;
        var space = (RectTransform)contents!.Transform;
        var box = ControlCopy.CornersOf(dialogue_Box, space);
        var target = ControlCopy.CornersOf(_target, space);
        // A target from (100, 50) to (300, 120) grows to (76, 26) to (324, 220), with the larger
        // room on top.
        target = (target.Min - new Vector2(RoomAroundTarget), target.Max + new Vector2(RoomAroundTarget, RoomForPointer));
        if (box.Min.X >= target.Max.X || box.Max.X <= target.Min.X || box.Min.Y >= target.Max.Y || box.Max.Y <= target.Min.Y)
            return;
        // The smallest moves that clear the target to the left, right, bottom and top. A box from
        // (0, 0) to (200, 100) and a widened target from (150, -50) to (400, 300) give -50 and 400
        // across, -150 and 300 upwards.
        ReadOnlySpan<Vector2> ways =
        [
            new(target.Min.X - box.Max.X, 0),
            new(target.Max.X - box.Min.X, 0),
            new(0, target.Min.Y - box.Max.Y),
            new(0, target.Max.Y - box.Min.Y),
        ];
        // The shortest one that keeps it on the screen
        var best = ways[0];
        // Tuples compare the overhang first and the length only on a tie. In a space from (0, 0)
        // to (1000, 600), the moves above overhang by 50, 0, 150 and 0, so 300 upwards wins over
        // 400 to the right.
        foreach (var way in ways)
            if ((Beyond(way), way.Length()).CompareTo((Beyond(best), best.Length())) < 0)
                best = way;
        // Measured in the space of the contents but added to the anchored position, so both need
        // the same scale and axes. The edges then touch, which the test above counts as clear.
        dialogue_Box.AnchoredPosition += best;

        float Beyond(Vector2 way)
        {
            // low is never above zero and high never below it. A box 30 past the right edge and 10
            // below the bottom gives 30 + 10 = 40.
            var (low, high) = (
                Vector2.Min(box.Min + way - space.Rect.Min, Vector2.Zero),
                Vector2.Max(box.Max + way - space.Rect.Max, Vector2.Zero)
            );
            return high.X - low.X + high.Y - low.Y;
        }
    }
}
