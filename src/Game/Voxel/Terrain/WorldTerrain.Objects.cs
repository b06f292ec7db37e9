using Hubbub.Engine.Physics;
using Hubbub.Engine.Rendering;
using Hubbub.Engine.Templates;

namespace Hubbub.Game.Voxel;

/// <summary>What stands on the field beside its blocks: the objects of some tiles, marks for events, and walls all around.</summary>
public sealed partial class WorldTerrain
{
    private const float WallHeight = 100;

    /// <summary>Seconds between two looks whether the content has other templates now.</summary>
    private const float RefreshTime = 1;

    private readonly Dictionary<Vector3i, TileObjectInfo> _tileObjects = [];
    private readonly Dictionary<Vector3i, TileEventInfo> _tileEvents = [];
    private readonly List<GameObject> _boundaries = [];
    private float _updatePrefabTimer;

    /// <summary>Stands where the map has an event; none shows nothing.</summary>
    public Template? eventMarkerTemplate;

    /// <summary>The object of the tile in a cell, if it has one.</summary>
    public GameObject? GetMapTileObject(Vector3i pos) => _tileObjects.GetValueOrDefault(pos)?.Shown;

    /// <summary>Marks an event of the map in a cell, in place of the one that was there; none takes that away.</summary>
    public void PutEvent(int posX, int posY, int posZ, TGameMapEvent? e)
    {
        var cell = new Vector3i(posX, posY, posZ);
        if (_tileEvents.Remove(cell, out var old))
            old.Destroy();
        if (e != null && eventMarkerTemplate != null)
            _tileEvents[cell] = new TileEventInfo(eventMarkerTemplate, Transform, e);
    }

    /// <summary>
    /// Keeps everybody on the field: four walls around it and a floor below it, each as large as the field. The camera looks through them, or it
    /// would be in the head of who stands at the edge.
    /// </summary>
    public void CreateBoundary(float sizeX, float sizeZ)
    {
        foreach (var wall in _boundaries)
            wall.Destroy();
        _boundaries.Clear();
        AddWall(-sizeX / 2, 0, sizeZ / 2);
        AddWall(sizeX * 1.5f, 0, sizeZ / 2);
        AddWall(sizeX / 2, 0, -sizeZ / 2);
        AddWall(sizeX / 2, 0, sizeZ * 1.5f);
        AddWall(sizeX / 2, -WallHeight / 2, sizeZ / 2);

        void AddWall(float x, float y, float z)
        {
            var wall = new GameObject("Boundary") { Layer = GameLayers.Thin };
            wall.Transform.SetParent(Transform, keepWorldPlacement: false);
            wall.Transform.Position = new Vector3(x, y, z);
            wall.AddComponent<BoxCollider>().Size = new Vector3(sizeX, WallHeight, sizeZ);
            _boundaries.Add(wall);
        }
    }

    private static int PlatformLayer => Math.Max(Layers.Find(Constants.Layers.PLATFORMS), Layers.Default);

    private void ClearObjects()
    {
        foreach (var shown in _tileObjects.Values)
            shown.Destroy();
        foreach (var marker in _tileEvents.Values)
            marker.Destroy();
        _tileObjects.Clear();
        _tileEvents.Clear();
    }

    private void RefreshTileObjects()
    {
        _updatePrefabTimer += Time.Delta;
        if (_updatePrefabTimer < RefreshTime)
            return;
        _updatePrefabTimer = 0;
        foreach (var shown in _tileObjects.Values)
            shown.UpdatePrefab();
    }

    /// <summary>The object that stands for a tile.</summary>
    private sealed class TileObjectInfo
    {
        private readonly WorldTerrain _terrain;
        private readonly ResourceTile _row;
        private readonly Vector3i _pos;
        private readonly BlockDirection _facing;
        private Template? _template;

        public TileObjectInfo(WorldTerrain terrain, ResourceTile row, Vector3i pos, BlockDirection facing)
        {
            (_terrain, _row, _pos, _facing) = (terrain, row, pos, facing);
            UpdatePrefab();
        }

        public GameObject? Shown { get; private set; }

        /// <summary>Makes the object anew when the content has another template for it.</summary>
        public void UpdatePrefab()
        {
            var template = _row.prefab.Get();
            if (template == _template)
                return;
            Destroy();
            _template = template;
            if (template == null)
                return;

            Shown = template.Create(_terrain.Transform);
            foreach (var part in Shown.GetComponentsInChildren<Transform>(includeInactive: true))
                if (part.GameObject.Layer == Layers.Default) // a post has a layer of its own
                    part.GameObject.Layer = PlatformLayer;
            Shown.Transform.LocalPosition = _row.offset + _pos;
            Shown.Transform.LocalEuler = new Vector3(0, 90 * (int)_facing, 0);
            Shown.AddComponent<TerrainTileObject>().pos = _pos;
            foreach (var model in Shown.GetComponentsInChildren<BlockModel>())
                if (model.GetComponent<MeshCollider>() == null)
                    AddLook(model);
        }

        /// <summary>One bumps only into a part of it, such as its trunk, but the camera has to know all that hides the player.</summary>
        private static void AddLook(BlockModel model)
        {
            var look = new GameObject("Look") { Layer = GameLayers.Looks };
            look.Transform.SetParent(model.Transform, keepWorldPlacement: false);
            look.AddComponent<MeshCollider>().Mesh = model.Solid;
        }

        public void Destroy()
        {
            Shown.OrNull()?.Destroy();
            Shown = null;
        }
    }

    /// <summary>The mark that stands for an event.</summary>
    private sealed class TileEventInfo
    {
        private readonly GameObject _shown;

        public TileEventInfo(Template template, Transform parent, TGameMapEvent e)
        {
            _shown = template.Create(parent);
            _shown.SetLayerRecursively(PlatformLayer);
            _shown.Transform.LocalPosition = new Vector3(e.posX, e.posY, e.posZ);
            _shown.Transform.LocalEuler = new Vector3(e.rotationX, e.rotationY, e.rotationZ);
            _shown.Transform.LocalScale = new Vector3(e.scaleX, e.scaleY, e.scaleZ);
        }

        public void Destroy() => _shown.Destroy();
    }
}
