using Hubbub.Engine.Input;

namespace Hubbub.Game.Matches;

/// <summary>Says how to walk, until the player has done it for a while.</summary>
public sealed class SteeringHint : Component
{
    private const float SecondsToLearn = 4;

    private static readonly HostLocal<float> _walked = new();

    public static bool IsNeeded => _walked.Value <= SecondsToLearn && !Ingameguide.IsBeforePlayer;

    protected override void OnUpdate()
    {
        if (PlayerControls.HasKeys && (Inputs.IsHeld(Key.W) || Inputs.IsHeld(Key.S) || Inputs.IsHeld(Key.A) || Inputs.IsHeld(Key.D)))
            _walked.Value += Time.Delta;
        if (!IsNeeded)
            GameObject.SetActive(false);
    }
}
