using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>
/// Fades out what is only for a touch screen, or only for keys and mouse, while the player uses the other. In a row the rest closes up.
/// </summary>
public sealed class ForDevice : Component
{
    /// <summary>It is for a touch screen.</summary>
    public bool touch;

    private CanvasGroup _group = null!;
    private bool _standsInLine;

    protected override void OnCreate()
    {
        _group = GameObject.GetOrAddComponent<CanvasGroup>();
        _standsInLine = GameObject.Rectangle is { Floating: false };
        OnUpdate();
    }

    protected override void OnUpdate()
    {
        var isShown = Host.Current.Input.UsesTouch == touch;
        _group.Alpha = isShown ? 1 : 0;
        _group.BlocksPointer = isShown && touch;
        if (_standsInLine)
            GameObject.Rectangle!.Floating = !isShown;
    }
}
