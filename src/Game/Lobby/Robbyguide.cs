using Hubbub.Engine.Services;
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Lobby;

/// <summary>Points at what else there is on the square, one thing for each touch. It comes once, when a newcomer is back from his first match.</summary>
[Rectangle]
public sealed class Robbyguide : Component
{
    /// <summary>Who has this before him was shown the way to a match.</summary>
    public const string ReadyKey = "PLAY_TUTORIAL";

    private const string SeenKey = "RobbyHelp";

    public Spotlight Back = null!;
    public Panel dialogue_Box = null!;
    public Text txt_dialogue = null!;

    /// <summary>What it points at.</summary>
    public RectTransform[] Steps = [];

    private int _count = -1;

    /// <summary>To the next thing, or away.</summary>
    public void TouchGuide()
    {
        if (++_count == Steps.Length)
        {
            GameObject.SetActive(false);
            return;
        }
        GameManager.Get().PlayClick_Default();
        txt_dialogue.Text = LocalizerUtility.L($"Robbyguide_{_count + 1}");
        Back.Show(Steps[_count], isTouchable: false);
    }

    protected override void OnStart()
    {
        foreach (var part in Transform.Children)
            part.GameObject.SetActive(false);
        if (Preferences.GetInt(ReadyKey) == 1 && Preferences.GetInt(SeenKey) == 0)
            Run(Begin());
    }

    protected override void OnLateUpdate() => Back.PlaceBeside(dialogue_Box.GameObject.Rectangle!);

    private IEnumerator<Wait?> Begin()
    {
        yield return Wait.Seconds(1);
        yield return Wait.Until(static () => !GameManager.Get().isPopupOpening);
        Preferences.Set(SeenKey, 1);
        Preferences.Flush();
        foreach (var part in Transform.Children)
            part.GameObject.SetActive(true);
        TouchGuide();
    }
}
