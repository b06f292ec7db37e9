using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>Fades out what is only for a touch screen, or only for keys and mouse, while the player uses the other.</summary>
public sealed class ForDevice : Component
{
    /// <summary>It is for a touch screen.</summary>
    public bool touch;

    private CanvasGroup _group = null!;

    protected override void OnCreate()
    {
        _group = GameObject.GetOrAddComponent<CanvasGroup>();
        OnUpdate();
    }

    protected override void OnUpdate()
    {
        var isShown = Host.Current.Input.UsesTouch == touch;
        _group.Alpha = isShown ? 1 : 0;
        _group.BlocksPointer = isShown && touch;
    }
}
