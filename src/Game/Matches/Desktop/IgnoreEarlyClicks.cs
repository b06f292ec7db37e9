using Hubbub.Engine.Input;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>
/// On what comes up in the middle of a fight or of a sentence, perhaps right under the pointer: clicks and keys that are still meant for
/// that press nothing there.
/// </summary>
public sealed class IgnoreEarlyClicks : Component
{
    /// <summary>Without a press the player has noticed.</summary>
    private const double SecondsOfCalm = 0.5,
        LongestSeconds = 2.5;

    private CanvasGroup _group = null!;
    private double _shownAt,
        _calmAt;

    protected override void OnCreate() => _group = GameObject.GetOrAddComponent<CanvasGroup>();

    protected override void OnEnable()
    {
        _shownAt = Time.UnscaledNow;
        _calmAt = _shownAt + SecondsOfCalm;
        _group.Interactable = false;
    }

    protected override void OnUpdate()
    {
        if (_group.Interactable)
            return;
        var input = Host.Current.Input;
        if (input.IsHeld(MouseButton.Left) || input.IsAnyKeyPressed || input.Touches.Any(static touch => touch.Phase == TouchPhase.Began))
            _calmAt = Time.UnscaledNow + SecondsOfCalm;
        _group.Interactable = Time.UnscaledNow >= Math.Min(_calmAt, _shownAt + LongestSeconds);
    }
}
