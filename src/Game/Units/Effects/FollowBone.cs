namespace Hubbub.Game.Units;

/// <summary>Stays with a bone of a figure without being a part of it.</summary>
public sealed class FollowBone : Component
{
    public Transform? target;

    protected override void OnLateUpdate()
    {
        if (target != null && target.GameObject.IsAlive)
            (Transform.Position, Transform.Rotation) = (target.Position, target.Rotation);
    }
}
