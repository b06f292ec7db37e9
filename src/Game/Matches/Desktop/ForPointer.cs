using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>
/// Only a free pointer can press what is in here, so it is out of the way while the mouse steers a player through a match.
/// </summary>
public sealed class ForPointer : Component
{
    private CanvasGroup _group = null!;

    protected override void OnCreate() => _group = GameObject.GetOrAddComponent<CanvasGroup>();

    protected override void OnUpdate()
    {
        var isShown = !Host.Current.Input.IsPointerCaught || Room.Get()?.isPlaying != true;
        _group.Alpha = isShown ? 1 : 0;
        GetComponent<LabelFence>()?.Enabled = isShown;
    }
}
