using Hubbub.Engine.Physics;
using Hubbub.Engine.Rendering;
using Hubbub.Engine.Templates;

namespace Hubbub.Game.Matches;

/// <summary>
/// The furniture of a field. A piece that the player wants to put stands half transparent before him, on whole blocks, until he builds it;
/// all others come from the server.
/// </summary>
public sealed class MyBuilder : Component
{
    private const float SeenThrough = 0.5f,
        QuarterTurn = 90;

    private readonly Dictionary<uint, GameObject> _objects = [];

    /// <summary>Lies below the piece that is being placed.</summary>
    public GameObject planeGrid = null!;

    private GameObject? _objPreview;
    private ResourceItem? _previewItem;

    /// <summary>A piece is being placed.</summary>
    public bool isPlacing => _objPreview != null;

    /// <summary>Takes a piece of furniture in hand; none, or anything else, puts it away.</summary>
    public void SetPreview(ResourceItem? resItem)
    {
        _objPreview?.Destroy();
        _objPreview = Make(resItem);
        _previewItem = _objPreview == null ? null : resItem;
        planeGrid.SetActive(isPlacing);
        foreach (var model in _objPreview?.GetComponentsInChildren<BlockModel>() ?? [])
        {
            model.OwnMaterial.Blend = BlendMode.Alpha;
            model.OwnMaterial.Set("_Alpha", SeenThrough);
        }
        Follow();
    }

    /// <summary>Asks the server for the piece where it stands now. It may be put again elsewhere.</summary>
    public void DoBuild()
    {
        if (_previewItem == null || _objPreview == null)
            return;
        var (place, size, turn) = (_objPreview.Transform.LocalPosition, _objPreview.Transform.LocalScale, _objPreview.Transform.LocalEuler);
        EdgeClient
            .Get()
            .SendPacket(
                new BuildObject
                {
                    @object = new TFIeldObject
                    {
                        dataID = (uint)_previewItem.id,
                        posX = place.X,
                        posY = place.Y,
                        posZ = place.Z,
                        scaleX = size.X,
                        scaleY = size.Y,
                        scaleZ = size.Z,
                        rotX = turn.X,
                        rotY = turn.Y,
                        rotZ = turn.Z,
                    },
                }
            );
    }

    /// <summary>Another field has other furniture.</summary>
    public void HandleTField(TField field)
    {
        foreach (var placed in _objects.Values)
            placed.Destroy();
        _objects.Clear();
        foreach (var placed in field.objects)
            CreateObject(placed);
    }

    /// <summary>The same one again only moves.</summary>
    public void CreateObject(TFIeldObject tfo)
    {
        if (!_objects.TryGetValue(tfo.id, out var placed))
        {
            if (Make(ResourceItem.Get((int)tfo.dataID)) is not { } made)
                return;
            placed = _objects[tfo.id] = made;
            foreach (var model in placed.GetComponentsInChildren<BlockModel>())
                model.GameObject.GetOrAddComponent<MeshCollider>();
        }
        placed.Transform.LocalPosition = new Vector3(tfo.posX, tfo.posY, tfo.posZ);
        placed.Transform.LocalScale = new Vector3(tfo.scaleX, tfo.scaleY, tfo.scaleZ);
        placed.Transform.LocalEuler = new Vector3(tfo.rotX, tfo.rotY, tfo.rotZ);
    }

    protected override void OnUpdate() => Follow();

    private GameObject? Make(ResourceItem? item) => item?.type == ResourceItem.Type.FURNITURE ? item.prefab.Get()?.Create(Transform) : null;

    /// <summary>A step before the player, with its front to him.</summary>
    private void Follow()
    {
        if (_objPreview == null || MyPlayerUnit.Get() is not { } me)
            return;
        var ahead = Transform.InverseTransformPoint(me.position + me.Transform.Forward);
        _objPreview.Transform.LocalPosition = new Vector3(MathF.Round(ahead.X), MathF.Round(ahead.Y), MathF.Round(ahead.Z));
        _objPreview.Transform.LocalEuler = new Vector3(
            0,
            MathF.Round(me.Transform.Euler.Y / QuarterTurn) * QuarterTurn + 2 * QuarterTurn,
            0
        );
        planeGrid.Transform.LocalPosition = new Vector3(MathF.Round(ahead.X), MathF.Floor(ahead.Y) + 0.2f, MathF.Round(ahead.Z));
    }
}
