namespace Hubbub.Game.Units;

/// <summary>For those who tune a weapon: holds the measures of its swing beside a model. It has no part in a running game.</summary>
public sealed class OverlapDotHelper : Component
{
    // The sphere that a swing tests: how high, how far ahead, and its radius
    public float overlapHeight;
    public float distance = 1;
    public float overlapSize = 1;

    /// <summary>The cosine of half the angle within which a swing hits.</summary>
    public float overlapDot = 0.9f;

    public void LoadResourceItem(ResourceItem weapon)
    {
        overlapHeight = weapon.overlapHeight;
        distance = weapon.distance;
        overlapSize = weapon.overlapSize;
        overlapDot = weapon.overlapDot;
    }

    protected override void OnStart() => Destroy();
}
