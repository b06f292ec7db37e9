using Hubbub.Engine.Templates;

namespace Hubbub.Game.Matches;

/// <summary>
/// The hands of a player who builds a map from inside it. A tile is put, or taken away, where the player looks; two corners fill a whole
/// floor. The terrain agrees on it with the server.
/// </summary>
public sealed partial class Builder : Component, IBuilder
{
    /// <summary>The most cells of a range.</summary>
    public const int BuildMaxSize = 100;

    private const float DistanceToBuild = 25;

    /// <summary>Degrees: at the ground, where there is something to build on.</summary>
    private const float FirstPitch = -20;

    private static readonly HostLocal<Choice> Chosen = new(() => new Choice());
    private static readonly HostLocal<Builder?> Mine = new();

    private Scene_Game _scene = null!;
    private TileCursor _cursor = null!;
    private Vector3i? _lastCursorPos;
    private BlockDirection _lastDirection;

    /// <summary>Nobody tries the map out, and the player has looked down at it.</summary>
    private bool _hasBegun;

    /// <summary>The alert about a limit may be shown; not while it is open.</summary>
    private bool isBuildAlert = true;

    /// <summary>None while the player has no unit.</summary>
    public static Builder? instance => Mine.Value.OrNull();

    /// <summary>What is built next; without a tile things are taken away. It stays from room to room.</summary>
    public static ResourceTile? selectedResTile => ResourceTile.Get(Chosen.Value.TileID);

    /// <summary>The first corner of a range that is being made.</summary>
    public static Vector3i? rangeFrom
    {
        get => Chosen.Value.RangeFrom;
        private set => Chosen.Value.RangeFrom = value;
    }

    private MyPlayerUnit Unit => GetComponent<MyPlayerUnit>()!;
    private WorldTerrain Terrain => _scene.terrain;
    private static int Mode => Room.Get()?.troom.customMapMode ?? 0;

    public void SelectResTile(ResourceTile? resTile)
    {
        MyBuilder.singleton?.SetEnabled(false);
        Chosen.Value.TileID = resTile?.id ?? 0;
        MarkCorner(null);
        Rest();
    }

    /// <summary>Colours the range button by what it would do.</summary>
    public void Refresh() => _scene.panelBuilding.RefreshBuildRange();

    protected override void OnCreate()
    {
        Mine.Value = this;
        _scene = Scene_Game.Get()!;
        _cursor = Template.Create<TileCursor>("Prefabs/Terrain/TileCursor");
        _cursor.terrain = Terrain;
    }

    protected override void OnStart()
    {
        if (selectedResTile?.IsAllowedIn(Mode) == false) // it was chosen on a map of another kind
        {
            SelectResTile(null);
            _scene.panelBuilding.panelTiles.Refresh();
        }
        Refresh();
    }

    protected override void OnDestroy()
    {
        rangeFrom = null; // a corner means nothing on the next map
        _cursor.GameObject.Destroy();
    }

    protected override void OnUpdate()
    {
        if (GameManager.Get().isPopupOpening)
            return;
        if (Room.Get()?.isBuilding != true)
        {
            HideCursor();
            MarkCorner(null);
            MyBuilder.singleton?.SetEnabled(false);
            _hasBegun = false;
            return;
        }
        if (!_hasBegun)
            LookDown(FirstPitch);
        _hasBegun = true;
        Aim();
    }

    /// <summary>The build button also puts down furniture.</summary>
    void IBuilder.DoBuild()
    {
        if (Room.Get()?.isBuilding == true)
        {
            if (MyBuilder.IsPlacing)
                MyBuilder.singleton!.DoBuild();
            else
                DoBuild();
        }
    }

    /// <summary>The facing of a new tile: back to its builder.</summary>
    public BlockDirection GetDirection() => GetDirection(-Transform.Forward);

    /// <summary>The facing that comes nearest to a way.</summary>
    public static BlockDirection GetDirection(Vector3 dir)
    {
        if (MathF.Abs(dir.Z) >= MathF.Abs(dir.X))
            return dir.Z >= 0 ? BlockDirection.Z_PLUS : BlockDirection.Z_MINUS;
        return dir.X >= 0 ? BlockDirection.X_PLUS : BlockDirection.X_MINUS;
    }

    private void LookDown(float pitch) => Unit.starter.FPSmotor.Reset(Transform.Euler.Y, pitch);

    private void Aim()
    {
        if (MyBuilder.IsPlacing)
        {
            HideCursor();
            return;
        }
        var aimed = selectedResTile is { } tile ? GetFrontCursor(tile) : GetFrontCursor();
        var direction = GetDirection(); // a builder who turns over the same cell turns the tile
        if (aimed == _lastCursorPos && direction == _lastDirection)
            return;
        (_lastCursorPos, _lastDirection) = (aimed, direction);
        if (rangeFrom is not { } from)
            _cursor.SetCursor(aimed, selectedResTile, direction);
        else
            _cursor.SetRangeCursor(from, aimed is { } corner ? Clamp(from, corner) : null, removes: selectedResTile == null);
    }

    /// <summary>The tile before the player's eyes.</summary>
    public Vector3i? GetFrontCursor() => Terrain.GetNearestTileCoord(Sight, DistanceToBuild);

    /// <summary>The free cell before the player's eyes where that tile would go; none above the map's highest layer.</summary>
    public Vector3i? GetFrontCursor(ResourceTile resTile) =>
        Terrain.GetNearestEmptyTileCoord(Sight, DistanceToBuild, resTile, GetDirection()) is { } cell && Terrain.Contains(cell)
            ? cell
            : null;

    private Ray Sight => new(Unit.starter.fpsView.Transform.Position, Unit.starter.fpsView.Transform.Forward);

    /// <summary>A range lies in the layer of its first corner. The shorter side stays, the longer one is cut.</summary>
    public static Vector3i Clamp(Vector3i from, Vector3i corner)
    {
        var (x, z) = (Math.Min(Math.Abs(corner.x - from.x), BuildMaxSize - 1), Math.Min(Math.Abs(corner.z - from.z), BuildMaxSize - 1));
        if (x < z)
            z = Math.Min(z, BuildMaxSize / (x + 1) - 1);
        else
            x = Math.Min(x, BuildMaxSize / (z + 1) - 1);
        return new Vector3i(Math.Clamp(corner.x, from.x - x, from.x + x), from.y, Math.Clamp(corner.z, from.z - z, from.z + z));
    }

    /// <summary>The next frame looks anew.</summary>
    private void Rest()
    {
        Refresh();
        HideCursor();
    }

    private void HideCursor()
    {
        _cursor.GameObject.SetActive(false);
        _lastCursorPos = null;
    }

    private sealed class Choice
    {
        public int TileID;
        public Vector3i? RangeFrom;
    }
}
