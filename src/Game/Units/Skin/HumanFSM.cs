using Hubbub.Engine.Animation;

namespace Hubbub.Game.Units;

/// <summary>Ends an emotion, with its face and its effect, when the animator goes on to something else.</summary>
public sealed class HumanFSM : Component
{
    internal const string EmotionTag = "Emotion";

    private static readonly int Emotion = StateMachine.Hash("Emotion");

    private UnitSkin _unitSkin = null!;
    private bool _hasLeftAction;

    protected override void OnCreate()
    {
        _unitSkin = GetComponentInParent<UnitSkin>()!;
        _unitSkin.animator.StateLeft.Add(OnStateExit);
        _unitSkin.animator.StateEntered.Add(OnStateEnter);
    }

    private void OnStateExit(AnimationState state)
    {
        _hasLeftAction = state.Name is not ("Idle" or "Run");
        if (_hasLeftAction)
            _unitSkin.animator.ResetTrigger(Constants.keyStay);
    }

    // The emotion is reset here, where the next state is known: one that is just beginning must stay.
    private void OnStateEnter(AnimationState state)
    {
        if (state.Tag == EmotionTag)
            return;
        _unitSkin.ClearFace();
        if (_hasLeftAction)
            _unitSkin.SetAnimatorInteger(Emotion, 0, forced: false);
    }
}
