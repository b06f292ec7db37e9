namespace Hubbub.Game.Matches;

/// <summary>Half of its children are there at a time: every second one, then the others.</summary>
public sealed class ObstacleOnOff : Component
{
    /// <summary>Steps of physics, of which there are 60 a second.</summary>
    public int cycle = 90;

    public int delay;

    protected override void OnFixedUpdate()
    {
        if (delay >= 2 * cycle)
        {
            delay = 0;
            return;
        }
        var shown = delay < cycle ? 1 : 0;
        for (var i = 0; i < Transform.Children.Count; i++)
            Transform.Children[i].GameObject.SetActive(i % 2 == shown);
        delay++;
    }
}
