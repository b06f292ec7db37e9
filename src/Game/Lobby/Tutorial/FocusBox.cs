using Hubbub.Engine.Templates;

namespace Hubbub.Game.Lobby;

/// <summary>A frame around the controls that a tutorial step is about. It follows them when the window changes.</summary>
[Rectangle]
public sealed class FocusBox : Component
{
    private const float Margin = 12;

    /// <summary>Hidden while there is nothing to frame.</summary>
    public GameObject frame = null!;

    /// <summary>Asks the player to press what is framed.</summary>
    public GameObject pointer = null!;

    private RectTransform[] _targets = [];

    public void Surround(IEnumerable<RectTransform> targets, bool isToPress)
    {
        pointer.SetActive(isToPress);
        _targets = [.. targets.Where(static target => target.IsAlive())];
        OnLateUpdate();
    }

    protected override void OnLateUpdate()
    {
        var area = GameObject.Rectangle!;
        var low = new Vector2(float.MaxValue);
        var high = new Vector2(float.MinValue);
        foreach (var target in _targets)
        {
            if (!target.IsAlive() || !target.GameObject.ActiveSelf)
                continue;
            var bounds = ControlCopy.CornersOf(target, area.Parent!);
            low = Vector2.Min(low, bounds.Min);
            high = Vector2.Max(high, bounds.Max);
        }
        frame.SetActive(low.X <= high.X);
        if (frame.ActiveSelf)
            ControlCopy.Place(area, low - new Vector2(Margin), high + new Vector2(Margin));
    }
}
