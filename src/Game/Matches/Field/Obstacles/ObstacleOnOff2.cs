namespace Hubbub.Game.Matches;

/// <summary>Its children appear one after the other, and vanish again in the same order, three times as fast.</summary>
public sealed class ObstacleOnOff2 : Component
{
    private const int SpeedOfVanishing = 3;

    /// <summary>Steps of physics from one child to the next.</summary>
    public int cycle = 30;

    public int delay;
    public int activeOrder;
    public bool on = true;

    protected override void OnFixedUpdate()
    {
        if (activeOrder >= Transform.Children.Count)
            (activeOrder, on) = (0, !on);
        else if (delay < cycle)
            delay += on ? 1 : SpeedOfVanishing;
        else
        {
            delay = 0;
            Transform.Children[activeOrder++].GameObject.SetActive(on);
        }
    }
}
