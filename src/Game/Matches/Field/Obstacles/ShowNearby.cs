namespace Hubbub.Game.Matches;

/// <summary>Something that only shows to players who come near.</summary>
public sealed class ShowNearby : Component
{
    public float distance = 5;
    public GameObject? target;

    /// <summary>The team that sees it; 0 for everybody.</summary>
    public int team;

    protected override void OnUpdate()
    {
        if (target == null || target == GameObject || MyPlayerUnit.Get() is not { } me)
            return;
        target.SetActive(
            (team == 0 || me.tunit.teamTag == team) && Vector3.DistanceSquared(Transform.Position, me.position) < distance * distance
        );
    }
}
