/*
 * Runs the view: it turns mouse and keys into changes of the map and messages to the map creator.
 * OnCreate prepares the blocks and the gizmo, OnStart opens the link or leaves for the login, and
 * OnDestroy closes the link. In each update the keys come first, then a click, then perhaps a
 * double click, which works on the cell and event that the click has just set. Most changes are
 * shown here at once and then reported, without waiting for an answer; only a new event is first
 * asked for.
 */
using Hubbub.Engine.Input;
using Hubbub.Engine.Rendering;

namespace Hubbub.Game.PlayerGames;

/// <summary>
/// The view of the map creator, a program of its own that keeps the project: shows the map that is being made, lets its maker build and
/// move things in there, and reports every change.
/// </summary>
public sealed partial class Scene_Creator : Scene_Base
{
    private const float FarthestClick = 100,
        SecondsOfDoubleClick = 0.2f,
        HighlightWidth = 0.12f;

    /// <summary>From the point where a ray meets a block into the block, or back into the cell before it.</summary>
    private const float Nudge = 0.01f;

    private static readonly Color Highlight = Color.Parse("#FFD45E");
    private static readonly HostLocal<bool> Plays = new();

    /// <summary>
    /// Null after the map creator has sent an empty map, so its users check for that.
    /// </summary>
    private TGameMap? _data = new();
    private Vector3i _startPos;
    private TGameMapEvent? _selectedEvent;
    private GameObject? _selectedEventObject;
    /// <summary>
    /// Set by a click on the map in any layer; a new event is placed there.
    /// </summary>
    private Vector3i? _selectedBlockPos;
    private Block? _selectedBlock;
    /// <summary>
    /// Negative infinity means that no click is waiting for a second one: the time since then is
    /// infinite and never counts as short.
    /// </summary>
    private double _lastClickDt = double.NegativeInfinity;

    /// <summary>
    /// These four must be set before OnCreate runs, which already uses the map and the gizmo.
    /// </summary>
    public Map map = null!;
    public WorldTerrainEditor terrainEditor = null!;
    public FlyCamera camera = null!;
    public TransformGizmo gizmo = null!;

    /// <summary>The map's maker wants to play: the scene leads on to the game.</summary>
    public static bool plays
    {
        get => Plays.Value;
        set => Plays.Value = value;
    }

    internal Layer layer { get; private set; }

    /// <summary>The marker with a line around it.</summary>
    private GameObject? selectedEventObject
    {
        // Takes the line from the old marker and gives it to the new one. Null only takes it away.
        set
        {
            if (value == _selectedEventObject)
                return;
            Outline(_selectedEventObject.OrNull(), Color.Clear);
            Outline(value, Highlight);
            _selectedEventObject = value;
        }
    }

    private static bool IsErasing => Inputs.IsHeld(Key.LeftShift);

    protected override void OnCreate()
    {
        base.OnCreate();
        if (!plays)
            Host.Current.Input.Keys.Reset(); // a map is built with keys of its own
        // The block set is built from the tiles, so the resources have to be there first.
        if (!ResourceManager.Get().loaded)
            ResourceManager.Get().Reload();
        map.blockSet.Build(ResourceManager.Get().tiles.Values);
        // The gizmo asks each time, so a change of layer counts at once without telling it.
        gizmo.MaySelect = () => layer == Layer.OBJECT;
        gizmo.Pick = ray => terrainEditor.PickEvent(ray)?.Marker;
        gizmo.Done = ReportTransform;
    }

    protected override void OnStart()
    {
        // When playing, the link is never opened. Without a pipe name it waits for the pipes
        // DEBUG_READ and DEBUG_WRITE.
        base.OnStart();
        if (plays)
            GoScene(Scenes.Login);
        else
            OpenLink(pipeName ?? DevelopmentPipe);
        Refresh();
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        CloseLink();
    }

    protected override void OnUpdate()
    {
        HandleInputKey();
        if (Inputs.IsPressed(Key.Delete) && layer == Layer.EVENT && _selectedEvent is { } selected)
        {
            // The map creator is told as well, since it keeps the project; the marker goes without
            // waiting for its answer.
            SendHostMessage(MessageType.DELETE_EVENT, new BsonDocument { ["eventID"] = selected.id });
            RemoveEvent(selected.id);
        }
        if (!Host.Current.Input.IsPressed(MouseButton.Left))
            return;

        HandleClick(camera.GetComponent<Camera>()!.ScreenToRay(Inputs.MousePosition));
        // Unscaled time, so that a slowed or halted game clock does not change what counts as a
        // double click.
        var now = Host.Current.Clock.UnscaledNow;
        var isDouble = now - _lastClickDt < SecondsOfDoubleClick;
        // A double click uses up both clicks. Of three at 1.0, 1.1 and 1.2 seconds the second
        // makes a double click, and the third begins anew.
        _lastClickDt = isDouble ? double.NegativeInfinity : now;
        if (isDouble)
            HandleDoubleClick();
    }

    /// <summary>Shows where players start.</summary>
    public override void Refresh()
    {
        terrainEditor.startMarker.SetActive(_startPos.x >= 0);
        terrainEditor.startMarker.Transform.LocalPosition = _startPos;
    }

    /// <summary>
    /// A clear colour makes the line invisible, while its width stays set. A marker without a block
    /// model or a material of its own is left alone.
    /// </summary>
    private static void Outline(GameObject? marker, Color color)
    {
        var material = marker?.GetComponentInChildren<BlockModel>()?.OwnMaterial;
        material?.Set("_OutlineColor", color);
        material?.Set("_OutlineWidth", HighlightWidth);
    }

    /// <summary>
    /// With a pipe name the layer comes by SET_LAYER, and the view only reports keys; without one
    /// the digits choose it.
    /// </summary>
    private void HandleInputKey()
    {
        if (pipeName == null)
            ChooseLayerByKey();
        else
            ReportKeys();
    }

    private void ReportKeys()
    {
        var input = Host.Current.Input;
        // A click into the view tells the map creator with ACTIVATE_WINDOW, whatever the click
        // does besides.
        if (input.IsPressed(MouseButton.Left) || input.IsPressed(MouseButton.Right))
            SendHostMessage(MessageType.ACTIVATE_WINDOW);
        // These work only with Control held; Shift turns the undo of Z into a redo.
        if (input.IsHeld(Key.LeftControl))
        {
            if (input.IsPressed(Key.S))
                SendHostMessage(MessageType.SAVE_PROJECT);
            else if (input.IsPressed(Key.Z))
                SendHostMessage(input.IsHeld(Key.LeftShift) ? MessageType.REDO : MessageType.UNDO);
        }
    }

    /// <summary>In a development run there may be no map creator to choose it.</summary>
    private void ChooseLayerByKey()
    {
        var input = Host.Current.Input;
        if (input.IsPressed(Key.Digit1))
            layer = Layer.TILE_1;
        if (input.IsPressed(Key.Digit2))
            layer = Layer.EVENT;
        if (input.IsPressed(Key.Digit3))
            layer = Layer.OBJECT;
    }

    private void HandleClick(in Ray ray)
    {
        if (MapRayIntersection.Intersection(map, ray, FarthestClick) is not { } hit)
            return;
        // The hit lies on the border of two cells, so it is moved a little before rounding.
        // Looking straight down on a block at y 1, the hit is at 1.5: building gives 1.51 and the
        // free cell 2, erasing gives 1.49 and the block's own cell 1.
        var cell = Vector3i.Round(hit + ray.Direction * (IsErasing ? Nudge : -Nudge));
        _selectedBlockPos = cell;
        if (layer == Layer.TILE_1)
            Build(cell);
        else if (layer == Layer.EVENT && !gizmo.isDragging)
        {
            // A click beside all markers ends the selection, which is reported as an empty id.
            Select(terrainEditor.PickEvent(ray)?.ID);
            SendHostMessage(MessageType.SELECT_EVENT, new BsonDocument { ["eventID"] = _selectedEvent?.id ?? "" });
        }
    }

    /// <summary>Puts the chosen block, or takes away the one that is there.</summary>
    private void Build(Vector3i cell)
    {
        // Null stands for no block and is reported as tile 0; when nothing was chosen, block 0 is
        // built.
        _selectedBlock = IsErasing ? null : _selectedBlock ?? map.blockSet.GetBlock(0);
        map.SetBlockAndRecompute(new BlockData(_selectedBlock), cell, recompute: true);
        SendHostMessage(MessageType.UPDATE_TILE, WithCell(cell, new BsonDocument { ["tileID"] = _selectedBlock?.blockId ?? 0 }));
    }

    /// <summary>Opens the chosen event, or asks for a new one where nothing is.</summary>
    private void HandleDoubleClick()
    {
        if (layer != Layer.EVENT)
            return;
        // The map creator makes the new event. Nothing is added here until its reply calls
        // AddEvent.
        if (_selectedEvent is { } selected)
            SendHostMessage(MessageType.DOUBLE_CLICK_EVENT, new BsonDocument { ["eventID"] = selected.id });
        else if (_selectedBlockPos is { } cell)
            SendHostMessage(MessageType.ADD_EVENT, WithCell(cell, new BsonDocument()), AddEvent);
    }

    /// <summary>
    /// Called by the gizmo through Done. Writes the marker's new placement into its event and
    /// reports the same three numbers, so that both sides agree. A marker without a known event is
    /// ignored.
    /// </summary>
    private void ReportTransform(GameObject marker)
    {
        if (FindEvent(terrainEditor.GetEventID(marker)) is not { } e)
            return;
        // Begins with the values for a move; scaling and turning replace both the type and the
        // numbers.
        var (place, type) = (marker.Transform, MessageType.MOVE_EVENT);
        var now = place.LocalPosition;
        switch (gizmo.type)
        {
            case TransformType.Move:
                (e.posX, e.posY, e.posZ) = (now.X, now.Y, now.Z);
                break;
            case TransformType.Scale:
                (type, now) = (MessageType.SCALE_EVENT, place.LocalScale);
                (e.scaleX, e.scaleY, e.scaleZ) = (now.X, now.Y, now.Z);
                break;
            case TransformType.Rotate:
                (type, now) = (MessageType.ROTATE_EVENT, place.LocalEuler);
                (e.rotationX, e.rotationY, e.rotationZ) = (now.X, now.Y, now.Z);
                break;
        }
        SendHostMessage(
            type,
            new BsonDocument
            {
                ["eventID"] = e.id,
                ["x"] = (double)now.X,
                ["y"] = (double)now.Y,
                ["z"] = (double)now.Z,
            }
        );
    }

    /// <summary>
    /// Changes the document it is given and returns that same one, so that it fits into a call.
    /// CellOf reads these names on the way back.
    /// </summary>
    private static BsonDocument WithCell(Vector3i cell, BsonDocument data)
    {
        (data["posX"], data["posY"], data["posZ"]) = (cell.x, cell.y, cell.z);
        return data;
    }
}
