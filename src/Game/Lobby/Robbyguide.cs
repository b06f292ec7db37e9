using Hubbub.Engine.Services;
using Hubbub.Engine.Templates;

namespace Hubbub.Game.Lobby;

/// <summary>Tells what else there is on the square, one thing for each click, once for each installation.</summary>
[Rectangle]
public sealed class Robbyguide : Component
{
    private const string SeenKey = "RobbyHelp";

    public GameObject Back = null!;
    public GameObject[] Steps = [];

    /// <summary>The step that is shown.</summary>
    public int Count { get; private set; } = -1;

    public void Initalize()
    {
        if (Preferences.GetInt(Constants.Key.PLAY_TUTORIAL) != 1 || Preferences.GetInt(SeenKey) != 0)
        {
            ActiveOff();
            return;
        }
        Preferences.Set(SeenKey, 1);
        Preferences.Flush();
        Back.SetActive(true);
        TouchGuide();
    }

    /// <summary>To the next step, or away.</summary>
    public void TouchGuide()
    {
        if (++Count >= Steps.Length)
        {
            ActiveOff();
            return;
        }
        StepOff();
        Steps[Count].SetActive(true);
    }

    public void ActiveOff() => GameObject.SetActive(false);

    public void StepOff()
    {
        foreach (var step in Steps)
            step.SetActive(false);
    }

    protected override void OnStart() => Initalize();
}
