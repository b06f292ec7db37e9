using Hubbub.Engine.Physics;
using Hubbub.Engine.Rendering;
using Hubbub.Engine.Templates;

namespace Hubbub.Game.Matches;

/// <summary>
/// The furniture of a field. A piece that the player wants to put stands half transparent ahead, on whole blocks, until it is built; all
/// others come from the server.
/// </summary>
public sealed class MyBuilder : Component, EventListener
{
    private const float AlphaOfPreview = 0.5f,
        GridHeight = 0.2f; // above the floor of its cells, or it would flicker in it

    private static readonly HostLocal<MyBuilder?> Current = new();

    private readonly Dictionary<uint, GameObject> _objects = [];

    /// <summary>Holds the furniture, which has to show while the builder itself is hidden. It lies where the builder does.</summary>
    public Transform placedRoot = null!;

    /// <summary>Lies below the piece that is being placed.</summary>
    public GameObject planeGrid = null!;

    /// <summary>Marks the piece that is being placed.</summary>
    public GameObject cursor = null!;

    private GameObject? _objPreview;
    private ResourceItem? _previewItem;

    public static MyBuilder? singleton => Current.Value.OrNull();

    /// <summary>The player has a piece in hand.</summary>
    public static bool IsPlacing => singleton is { _objPreview: not null, GameObject.ActiveSelf: true };

    public void SetEnabled(bool enabled)
    {
        GameObject.SetActive(enabled);
        planeGrid.SetActive(enabled);
        cursor.SetActive(enabled);
    }

    public void HandleEvent(GameEvent e)
    {
        if (e is not { type: GameEventType.SOCKET_GOT_PACKET, args: [Packet packet, ..] })
            return;
        if (packet.type == Packet.Type.BuildObject && packet.Get<BuildObject>()?.@object is { } built)
            CreateObject(built);
        else if (packet.type == Packet.Type.WelcomeField && packet.Get<WelcomeField>()?.field is { } field)
            HandleTField(field);
    }

    /// <summary>Takes a piece of furniture in hand; none, or anything else, puts it away.</summary>
    public void SetPreview(ResourceItem? resItem)
    {
        _objPreview?.Destroy();
        _objPreview = Make(resItem, Transform);
        _previewItem = resItem;
        planeGrid.SetActive(_objPreview != null);
        cursor.SetActive(_objPreview != null);
        foreach (var model in _objPreview?.GetComponentsInChildren<BlockModel>() ?? [])
        {
            model.OwnMaterial.Blend = BlendMode.Alpha;
            model.OwnMaterial.Set("_Alpha", AlphaOfPreview);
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
            if (Make(ResourceItem.Get((int)tfo.dataID), placedRoot) is not { } made)
                return;
            placed = _objects[tfo.id] = made;
            foreach (var model in placed.GetComponentsInChildren<BlockModel>())
            {
                model.GameObject.Layer = GameLayers.Thin;
                model.GameObject.GetOrAddComponent<MeshCollider>();
            }
        }
        placed.Transform.LocalPosition = new Vector3(tfo.posX, tfo.posY, tfo.posZ);
        placed.Transform.LocalScale = new Vector3(tfo.scaleX, tfo.scaleY, tfo.scaleZ);
        placed.Transform.LocalEuler = new Vector3(tfo.rotX, tfo.rotY, tfo.rotZ);
    }

    protected override void OnCreate()
    {
        Current.Value = this;
        EdgeClient.Get().AddListener(this);
        SetEnabled(false);
        foreach (var held in Scene_Base.HeldPackets) // the first field comes before the scene does
            HandleEvent(held);
    }

    protected override void OnDestroy() => EdgeClient.Get().RemoveListener(this);

    protected override void OnUpdate() => Follow();

    private static GameObject? Make(ResourceItem? item, Transform parent) =>
        item?.type == ResourceItem.Type.FURNITURE ? item.prefab.Get()?.Create(parent, active: true) : null;

    /// <summary>A step before the player, on whole coordinates.</summary>
    private void Follow()
    {
        if (_objPreview == null || MyPlayerUnit.Get() is not { } me)
            return;
        var ahead = me.position + me.Transform.Forward;
        var place = Vector3.Round(ahead);
        _objPreview.Transform.LocalPosition = cursor.Transform.LocalPosition = place;
        planeGrid.Transform.LocalPosition = place with { Y = MathF.Floor(ahead.Y) + GridHeight };
    }
}
