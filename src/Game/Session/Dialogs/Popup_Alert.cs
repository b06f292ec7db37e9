using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Session;

/// <summary>Tells the player something, or asks for a yes or no.</summary>
public sealed class Popup_Alert : UIPopup_Base
{
    public Text txtDesc = null!;
    public Text txtQuestion = null!;
    public Button btOK = null!;
    public Button btYes = null!;
    public Button btNo = null!;

    /// <summary>The same answers the other way round, with no as the bright one.</summary>
    public Button btRatherNo = null!,
        btYesForGood = null!;

    /// <summary>A touch beside the alert answers no. Cleared for questions that want a button.</summary>
    [RuntimeState]
    public bool backgroundCancel = true;

    /// <summary>The player has asked for something, and can do so again: the question goes with the screen that it belongs to.</summary>
    public bool IsSecondThought { get; internal set; }

    /// <summary>What the text says is still true. When it no longer is, the alert closes without an answer.</summary>
    [RuntimeState]
    public Func<bool>? holds;

    private Action<int>? callback;

    public void Initialize(Type type, string text, Action<int>? callback)
    {
        Play_Open();
        txtDesc.Text = text;
        txtQuestion.SetActive(false);
        btOK.GameObject.SetActive(type == Type.OK);
        btYes.GameObject.SetActive(type == Type.YES_NO);
        btNo.GameObject.SetActive(type == Type.YES_NO);
        btYes.IsDefault = true;
        btRatherNo.SetActive(false);
        btYesForGood.SetActive(false);
        this.callback = callback;
        cancelable = backgroundCancel = true;
        IsSecondThought = false;
        holds = null;
    }

    /// <summary>Says what Yes and No answer, below a text that asks nothing itself.</summary>
    public void ShowQuestion(string question)
    {
        txtQuestion.Text = question;
        txtQuestion.SetActive(true);
    }

    /// <summary>For a question that is better answered with no.</summary>
    public void PreferNo()
    {
        btNo.SetActive(false);
        btYes.SetActive(false);
        btRatherNo.SetActive(true);
        btYesForGood.SetActive(true);
    }

    public override void OnClickToOK()
    {
        PlayClick_Default();
        Answer(1);
    }

    public override void OnClickToCancel()
    {
        Play_Back();
        Answer(0);
    }

    public void OnNo() => OnClickToCancel();

    public void OnClickBackground()
    {
        if (backgroundCancel)
            OnClickToCancel();
    }

    protected override void OnUpdate()
    {
        if (holds?.Invoke() == false)
            Hide();
    }

    // The alert closes even when the answer leads to an error: nobody gets stuck behind it.
    private void Answer(int answer)
    {
        try
        {
            callback?.Invoke(answer);
        }
        finally
        {
            Hide();
        }
    }

    public enum Type
    {
        OK,
        YES_NO,
    }
}
