using Hubbub.Engine.UI;

namespace Hubbub.Game.Session;

/// <summary>Counts down to a moment of the server's clock, and says nothing when it has passed.</summary>
[Rectangle]
public sealed class TextTimeLeft : Component
{
    /// <summary>The text on the same object, unless another one is named.</summary>
    public Text? text;

    /// <summary>In seconds, as the server counts them.</summary>
    [RuntimeState]
    public double targetTimeAt;

    private double _shown = double.NaN;

    protected override void OnCreate() => text ??= GetComponent<Text>();

    protected override void OnUpdate()
    {
        var left = Math.Clamp(Math.Truncate(targetTimeAt - WorldClient.Get().serverTime), -1, int.MaxValue);
        if (left == _shown || text == null)
            return;
        _shown = left;
        text.Text = left < 0 ? "" : LocalizerUtility.L("TimeLeft_F", Utility.BeautyTime((int)left));
    }
}
