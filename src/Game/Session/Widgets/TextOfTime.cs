using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Session;

/// <summary>Tells an age or the time that is left, and keeps it true while somebody looks at it.</summary>
[Rectangle]
public sealed class TextOfTime : Component
{
    private const int Minute = 60;

    /// <summary>The word behind an age. "Less than a minute" has none.</summary>
    public GameObject? ago;

    private Func<double, string>? _write;
    private double _writtenAt;

    private Text Label => field ??= GetComponent<Text>()!;

    /// <param name="write">Gets the server's time in seconds.</param>
    public void Show(Func<double, string> write)
    {
        _write = write;
        Write();
    }

    /// <param name="since">The server's time in seconds; 0 for none.</param>
    public void ShowAge(double since) =>
        Show(now =>
        {
            var age = since == 0 ? 0 : (int)Math.Max(0, now - since);
            ago?.SetActive(age >= Minute);
            return since == 0 ? "" : Utility.ToPrettyFormat(age);
        });

    protected override void OnUpdate()
    {
        if (Time.UnscaledNow - _writtenAt >= 1)
            Write();
    }

    private void Write()
    {
        _writtenAt = Time.UnscaledNow;
        Label.Text = _write?.Invoke(WorldClient.Get().serverTime) ?? "";
    }
}
