/*
 * Moves its object vertically at a steady speed, choosing the direction from the height that the
 * previous step left.
 */
namespace Hubbub.Game.Matches;

/// <summary>A lift without doors.</summary>
public sealed class ObstacleUpDown : Component
{
    /// <summary>Blocks a second.</summary>
    public float speed = 7;

    public float maxHeight = 21;
    public float minHeight = 60;
    public bool boxUp = true;

    protected override void OnFixedUpdate()
    {
        var height = Transform.Position.Y;
        // The upper limit is tested first; when neither test holds, boxUp keeps its last
        // direction.
        if (height > maxHeight)
            boxUp = false;
        else if (height < minHeight)
            boxUp = true;
        Transform.Position += new Vector3(0, (boxUp ? speed : -speed) * Time.Delta, 0);
    }
}
