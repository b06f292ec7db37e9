using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Session;

/// <summary>Tells an age or the time that is left, and keeps it true while somebody looks at it.</summary>
[Rectangle]
public sealed class TextOfTime : Component
{
    private Func<double, string>? _write;
    private double _writtenAt;

    private Text Label => field ??= GetComponent<Text>()!;

    /// <param name="write">Gets the server's time in seconds.</param>
    public void Show(Func<double, string> write)
    {
        _write = write;
        Write();
    }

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
