/*
 * Checks the popups of GameManager from opening to answer: who gets a key or click, what a
 * callback hears, where the keyboard focus goes and when a popup is pooled or destroyed. Most
 * tests open popups through GameManager, let the host step some frames and then press keys or
 * click as a player would. Order matters throughout, since Escape, Return and the popup lookups
 * depend on what was opened last. The later tests cover the typed text, the briefing, the help
 * pages and the exit prompt.
 */
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Input;
using Hubbub.Engine.Objects;
using Hubbub.Engine.UI;
using static Hubbub.Game.Session.Popup_Alert.Type;

namespace Hubbub.Game.Tests.Core;

public sealed class PopupTests : IDisposable
{
    private readonly GameWorld _world = new();

    public void Dispose() => _world.Dispose();

    [Theory]
    [InlineData(nameof(Popup_Alert.btYes), 1)]
    [InlineData(nameof(Popup_Alert.btNo), 0)]
    public void AnAlertAnswersOnceAndGoesBackToThePool(string button, int expected)
    {
        var answers = new List<int>();
        // The callback hears 1 for yes and 0 for no.
        var alert = _world.Game.SpawnPopup_Alert(YES_NO, "Sure?", answers.Add)!;
        _world.Host.Step();
        Assert.False(alert.btOK.GameObject.ActiveInHierarchy);
        Assert.True(_world.Game.isPopupOpening);

        Click(button == nameof(Popup_Alert.btYes) ? alert.btYes : alert.btNo);
        Assert.Equal([expected], answers);
        Assert.False(_world.Game.isPopupOpening);
        alert.Hide(); // again, which changes nothing

        var next = _world.Game.SpawnPopup_Alert(OK, "Fine.")!;
        Assert.Same(alert, next);
        // The second Hide above must not offer the same alert twice; with next in use, this call
        // has to yield a different one.
        Assert.NotSame(next, _world.Game.SpawnPopup_Alert(OK, "Another."));
    }

    [Fact]
    public void TheKeyboardReturnsToTheControlFromWhichItOpenedADialog()
    {
        _world.Game.SpawnPopup_Alert(YES_NO, "beneath");
        _world.Host.Step();
        // Tab gives the focus to a control of the alert, which is the place to come back to.
        _world.Host.Press(Key.Tab);
        var focus = _world.Host.Host.Interface.Focus;
        var opener = focus.Current;
        Assert.NotNull(opener);

        var first = _world.Game.ShowPopup<Popup_Input>()!;
        _world.Host.Step();
        Assert.Same(first.input, focus.Current);
        first.Hide(null);
        // This opens before any frame has passed since the input dialog closed. The way back must
        // therefore lead past that dead dialog to the control of the first alert.
        _world.Game.SpawnPopup_Alert(YES_NO, "which led to another");
        _world.Host.Step();
        _world.Host.Press(Key.Tab);
        _world.Host.Press(Key.Escape);
        _world.Host.Step();
        Assert.Same(opener, focus.Current);
    }

    [Fact]
    public void TheBackKeyClosesTheNewestThatAllowsIt()
    {
        var question = _world.Game.SpawnPopup_Alert(YES_NO, "Invitation")!;
        // The oldest popup refuses Escape, so the three presses close second, then first, and then
        // nothing.
        question.cancelable = false;
        var first = _world.Game.SpawnPopup_Alert(OK, "first")!;
        var second = _world.Game.SpawnPopup_Alert(OK, "second")!;

        _world.Host.Press(Key.Escape);
        Assert.Equal((true, false), (first.GameObject.ActiveInHierarchy, second.GameObject.ActiveInHierarchy));
        _world.Host.Press(Key.Escape);
        _world.Host.Press(Key.Escape);
        Assert.Equal((false, true), (first.GameObject.ActiveInHierarchy, question.GameObject.ActiveInHierarchy));
        // False says that no popup was left that could be closed.
        Assert.False(_world.Game.HidePopup());
    }

    [Fact]
    public void EscapeClosesTheTopmostThingAndNothingElse()
    {
        var beneath = _world.Game.SpawnPopup_Alert(OK, "beneath");
        var dialog = _world.Game.ShowPopup<Popup_Input>();
        dialog.Initialize("", "", null, 16, setFocus: false);
        // The toast is the newest thing on the screen, yet Escape must pass it by and reach the
        // dialog.
        _world.Game.ShowToast("in nobody's way");
        _world.Host.Step();
        Assert.True(dialog.input.IsEditing);

        // One press closes the dialog even though its text field is being edited.
        _world.Host.Press(Key.Escape);
        Assert.Equal((false, true), (dialog.IsAlive, beneath.IsActiveAndEnabled));

        var question = _world.Game.SpawnPopup_Alert(YES_NO, "Needs an answer");
        // A topmost popup that refuses Escape also shields those beneath it, so the cancelable
        // alert stays open.
        question.cancelable = false;
        _world.Host.Press(Key.Escape);
        Assert.Equal((true, true), (question.IsActiveAndEnabled, beneath.IsActiveAndEnabled));
    }

    [Theory]
    [InlineData(Key.Return, 1), InlineData(Key.Escape, 0)]
    public void EitherKeyLeadsOutOfAFailureButOnlyReturnAnswers(Key key, int expectedAnswers)
    {
        var answers = 0;
        var waysOn = 0;
        _world.Game.SpawnPopup_Alert(OK, "Just so you know", _ => answers++);
        // This alert lies on top, so the first key press meets it and the second meets the
        // harmless one beneath.
        _world.Game.AlertThen("It failed", () => waysOn++);
        _world.Host.StepSeconds(0.3f);
        _world.Host.Press(key);
        _world.Host.Press(key);
        // Either key runs the way on exactly once. On the plain alert, Return calls the callback
        // while Escape closes it without a word, hence 1 or 0 answers.
        Assert.Equal((expectedAnswers, 1, false), (answers, waysOn, _world.Game.isPopupOpening));
    }

    [Fact]
    public void TheReturnThatEndsALineAnswersNoQuestionThatHasJustComeUp()
    {
        var dialog = _world.Game.ShowPopup<Popup_Input>();
        _world.Host.Step();
        // A typed text event, unlike a bare key press, counts as writing.
        _world.Host.Host.Input.Post(InputEvent.Typed("Hello"));
        _world.Host.Step();
        var question = _world.Game.SpawnPopup_Alert(YES_NO, "Sure?");
        _world.Host.StepSeconds(0.3f);
        // This Return is taken as the end of the line being written, even 0.3 seconds after the
        // question came up. Only the next one answers.
        _world.Host.Press(Key.Return);
        Assert.True(question.IsActiveAndEnabled);
        _world.Host.Press(Key.Return);
        Assert.Equal((false, true), (question.IsActiveAndEnabled, dialog.input.IsEditing));
    }

    [Theory]
    [InlineData(true), InlineData(false)]
    public void WhoOnlySteersIsNotWriting(bool isOpen)
    {
        // W is pressed before or after the question opens, without any typed text, so the very
        // first Return must answer.
        if (!isOpen)
            _world.Host.Press(Key.W);
        var question = _world.Game.SpawnPopup_Alert(YES_NO, "Sure?");
        _world.Host.StepSeconds(0.3f);
        if (isOpen)
            _world.Host.Press(Key.W);
        _world.Host.Press(Key.Return);
        Assert.False(question.IsActiveAndEnabled);
    }

    [Fact]
    public void ReturnAnswersOneDialogAtATimeAndTheCaretComesBack()
    {
        var answers = new List<string>();
        var dialog = _world.Game.ShowPopup<Popup_Input>();
        dialog.Initialize("", "Pip", Accept, 16, setFocus: true);
        _world.Host.Step();
        _world.Game.SpawnPopup_Alert(YES_NO, "Sure?", answer => answers.Add($"{answer}"));
        // The loading overlay covers the question, and Return may not reach through it.
        _world.Game.ShowLoading();
        _world.Host.StepSeconds(0.3f);
        _world.Host.Press(Key.Return);
        Assert.Empty(answers);

        _world.Game.HideLoading();
        // One press answers the question only. Had it reached the dialog as well, Pip would be in
        // the list by now.
        _world.Host.Press(Key.Return);
        Assert.Equal(["1"], answers);
        Assert.True(dialog.input.IsEditing);

        // With the caret back in the field, Return submits the text, and the dialog closes because
        // Accept returns true.
        _world.Host.Press(Key.Return);
        Assert.Equal(["1", "Pip"], answers);
        Assert.False(dialog.IsAlive);

        bool Accept(string text)
        {
            answers.Add(text);
            return true;
        }
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void AClickBesideAnAlertAnswersNoUnlessItWantsAButton(bool backgroundCancel)
    {
        var answers = new List<int>();
        var alert = _world.Game.SpawnPopup_Normal<Popup_Alert>();
        alert.Initialize(YES_NO, "Sure?", answers.Add);
        alert.backgroundCancel = backgroundCancel;
        _world.Host.Step();
        // This point lies outside the alert. A click there counts as no, which is 0, or as nothing
        // when backgroundCancel is off.
        _world.Host.Click(new System.Numerics.Vector2(10, 10));
        Assert.Equal(backgroundCancel ? [0] : [], answers);
    }

    /// <summary>
    /// Case is ignored. A Latin word must match as a whole, so shitake passes, while a Korean one
    /// is found with an ending attached to it.
    /// </summary>
    [Theory]
    [InlineData("oh SHIT!", true)]
    [InlineData("shitake soup", false)]
    [InlineData("이 병신아", true)]
    public void ProfanityIsFoundInWholeLatinWordsAndInsideKoreanOnes(string text, bool expected) =>
        Assert.Equal(expected, Profanity.Contains(text));

    [Fact]
    public void SystemPopupsComeFirstThenTheNewest()
    {
        // With a system root of its own, s outranks b although b is newer. Among the others age
        // decides, so the reverse search finds a.
        var system = GameObject.CreateRectangle("system", _world.Scene.Transform).Transform;
        _world.Scene.SetSystemRoot(system);
        var a = Register(_world.Scene.PopupRoot);
        var s = Register(system);
        var b = Register(_world.Scene.PopupRoot);

        Assert.Same(s, _world.Game.GetPopup<Sample>());
        Assert.Same(a, _world.Game.GetPopupReverse<Sample>());
        // True means that something was hidden, here a and s. The same call finds nothing more to
        // hide below and returns false.
        Assert.True(_world.Game.HideAllPopupByType<Sample>(without: b));
        Assert.Same(b, _world.Game.GetPopup<Sample>());
        Assert.False(_world.Game.HideAllPopupByType<Sample>(without: b));
    }

    [Fact]
    public void AHideCallbackMayOpenTheNextOne()
    {
        Popup_Alert? next = null;
        var alert = _world.Game.SpawnPopup_Alert(OK, "one")!;
        // When the callback runs, the alert is already back in the pool, so the spawn reuses it.
        // Whatever the closing still does afterwards must not hide or overwrite the new alert.
        alert.AddCallback_Hide(_ => next = _world.Game.SpawnPopup_Alert(OK, "two"));
        alert.OnClickToOK();
        Assert.Same(alert, next);
        Assert.Equal("two", next!.txtDesc.Text);
        Assert.True(next.GameObject.ActiveInHierarchy);
    }

    [Fact]
    public void TheLoadingOverlayStaysWhenItIsWantedAgainOnItsWayOut()
    {
        var overlay = _world.Game.ShowLoading()!;
        _world.Host.StepSeconds(1);
        _world.Game.HideLoading();
        _world.Host.StepSeconds(0.2f);
        // The overlay is still fading out after 0.2 seconds, so it is taken up again from its
        // present alpha.
        Assert.Same(overlay, _world.Game.ShowLoading());
        Assert.InRange(((Popup_Loading)overlay).dimmer.Alpha, 0.1f, 0.9f); // no flash
        // Long enough for the abandoned fade to have finished, had it not been called off.
        _world.Host.StepSeconds(2);
        Assert.True(overlay.IsAlive);

        Time.Scale = 0; // a paused game must not keep it on the screen
        _world.Game.HideLoading();
        _world.Host.StepUntil(() => !overlay.IsAlive, "the overlay was gone");
        Assert.NotSame(overlay, _world.Game.ShowLoading());
    }

    [Fact]
    public void HelpTurnsItsPagesAndClosesBehindTheLast()
    {
        var isClosed = false;
        var help = GameManager.Get().ShowPopup<Popup_Help>();
        help.Initialize("Infection", () => isClosed = true);
        // Going back from the first page stays there, with the back button disabled. One step
        // forward reaches the last page and enables it.
        foreach (var (offset, page) in new[] { (-1, "1/2"), (1, "2/2") })
        {
            help.OnPage(offset);
            Assert.Equal((page, offset > 0, false), (help.txtPage.Text, help.btBack.Interactable, isClosed));
        }
        help.OnPage(1);
        Assert.True(isClosed);
    }

    [Fact]
    public void AnInputDialogStaysUntilTheTextIsWelcome()
    {
        var accepts = false;
        var dialog = _world.Game.ShowPopup<Popup_Input>()!;
        // The lambda reads accepts anew at each OnOK, so the refused dialog closes once the
        // variable turns true.
        dialog.Initialize("", "  ", _ => accepts, 16, setFocus: true);
        dialog.OnOK();
        dialog.input.Text = "Pip";
        dialog.OnOK();
        Assert.True(dialog.IsAlive);
        accepts = true;
        dialog.OnOK();
        Assert.False(dialog.IsAlive);
    }

    /// <summary>
    /// The bars separate the typing steps. Marks go along with a neighbouring letter, a lone &lt;
    /// is a letter itself, and the bird is one step although it takes two chars.
    /// </summary>
    [Theory]
    [InlineData("ab", "a|b")]
    [InlineData("<b>ab</b>", "<b>a|b</b>")]
    [InlineData("1 < 2", "1| |<| |2")]
    [InlineData("🐦!", "🐦|!")]
    public void TextIsTypedByLettersAndMarksTakeNoTime(string message, string steps)
    {
        var shown = 0;
        var typed = TypedText
            .Of(message)
            .Select(text =>
            {
                // Each text holds the whole message with the untyped rest under a transparent
                // colour. What stands before that mark is visible, and cutting off the length seen
                // last time leaves the new step.
                var seen = text.Split("<color=#00000000>")[0];
                var step = seen[shown..];
                shown = seen.Length;
                return step;
            });
        Assert.Equal(steps, string.Join("|", typed));
    }

    /// <summary>
    /// The colour #F80 turns up only together with the b it belongs to, and the transparent mark is
    /// nested inside it while c is still to come.
    /// </summary>
    [Fact]
    public void ColoredLettersAreUnseenUntilTheyAreTyped() =>
        Assert.Equal(
            ["a<color=#00000000>bc</color>", "a<color=#F80>b<color=#00000000>c</color>", "a<color=#F80>b</color>c"],
            TypedText.Of("a<color=#F80>b</color>c")
        );

    [Fact]
    public void ABriefingGoesByItselfAndMayChangeItsMind()
    {
        var briefing = _world.Game.ShowPopup<Popup_FullBriefing>();
        briefing.Initialize("", "Careful!", 1, "");
        _world.Host.StepSeconds(0.5f);
        // The new time starts afresh: the first would have ended 0.5 seconds from here, but the
        // briefing is still open after 1.9 and gone after 2.1.
        briefing.Initialize("", "", 2, "Models/Stones/Melon"); // the picture alone
        _world.Host.StepSeconds(1.9f);
        Assert.True(briefing.IsActiveAndEnabled);
        _world.Host.StepSeconds(0.2f);
        Assert.False(briefing.IsAlive);

        var nothing = _world.Game.ShowPopup<Popup_FullBriefing>();
        // With neither picture nor text it closes within Initialize instead of waiting out the 60.
        nothing.Initialize("No/Such", "", 60, "No/Such"); // pictures that this game lacks
        Assert.False(nothing.IsAlive);
    }

    [Fact]
    public void TheExitPromptTellsItsAnswerOnceAndGoes()
    {
        List<int> answers = [];
        foreach (
            var answer in new Action<Popup_ExitGame>[] { prompt => prompt.OnOK(), prompt => prompt.OnNo(), prompt => prompt.OnCancel() }
        )
        {
            var prompt = _world.Game.ShowPopup<Popup_ExitGame>();
            prompt.Initialize("Go?", answers.Add);
            answer(prompt);
            _world.Host.Step();
            Assert.False(prompt.IsAlive);
        }
        // OK answers 1, and both no and cancel answer 0.
        Assert.Equal([1, 0, 0], answers);
    }

    private Sample Register(Transform parent)
    {
        var popup = GameObject.CreateRectangle("sample", parent).AddComponent<Sample>();
        popup.Initialize();
        return popup;
    }

    private void Click(Button button)
    {
        // The click goes through the host at the button's position rather than to its handler, so
        // the button must be laid out first, which takes a step.
        var place = button.Transform.Position;
        _world.Host.Click(new System.Numerics.Vector2(place.X, place.Y));
    }

    private sealed class Sample : UIPopup_Base;
}
