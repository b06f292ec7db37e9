using Hubbub.Engine.Rendering.Graphics;
using Hubbub.Engine.Rendering.Models;

namespace Hubbub.Engine.Rendering;

/// <summary>
/// A floor of square tiles, drawn as a plan of letters: north, where z grows, is up and east, where x grows, is right. It is a little
/// darker around the models that stand on it as its children.
/// </summary>
public sealed class Ground : Visual
{
    /// <summary>
    /// How high above the ground that one walks on shadows, rings and the like lie. Grass, paving and blankets are lower, and so neither hide
    /// them nor flicker with them.
    /// </summary>
    public const float HeightOfMarks = 0.08f;

    private Mesh? _mesh;

    public Ground() => CastsShadow = false;

    /// <summary>Where the middle of the plan's lower left tile lies.</summary>
    public Vector2 Start { get; set; }

    /// <summary>Rows of letters, each a tile of that letter; other letters and spaces are holes.</summary>
    public string Plan { get; set; } = "";

    public List<GroundTile> Tiles { get; set; } = [];

    /// <summary>Without one, the ground is drawn like models.</summary>
    public Material? Material { get; set; }

    /// <summary>The plan's lines, from the north.</summary>
    internal string[] Rows => field ??= Plan.Split('\n', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries);

    private Mesh Mesh => _mesh ??= new GroundMesher(this, Host.Current.Renderer.Models.Draft).Build();

    /// <summary>The tile above or below a place in the world; none beside the ground and over a hole.</summary>
    public GroundTile? TileAt(Vector3 place)
    {
        var spot = Transform.InverseTransformPoint(place);
        var x = (int)MathF.Round(spot.X - Start.X);
        var row = Rows.Length - 1 - (int)MathF.Round(spot.Z - Start.Y);
        return row >= 0 && row < Rows.Length && x >= 0 && x < Rows[row].Length ? Tiles.Find(tile => tile.Letter == Rows[row][x]) : null;
    }

    protected internal override void OnEnable()
    {
        base.OnEnable();
        Host.Current.Renderer.Scene.Add(this);
    }

    protected internal override void OnDisable()
    {
        base.OnDisable();
        Host.Current.Renderer.Scene.Remove(this);
    }

    private protected override Ball Measure() => Ball.Around(Mesh.Bounds, World);

    internal override void Collect(DrawList list) => list.Add(Mesh, 0, Material ?? Host.Current.Renderer.Models.Material, this);
}
