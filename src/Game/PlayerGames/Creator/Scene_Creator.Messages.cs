/*
 * Applies the map creator's messages to the scene, on the host's dispatcher. HandleLoadMap takes a
 * whole map and HandleMessage the smaller changes, each of which names its values in a
 * BsonDocument. Both keep three things in step: the events in _data, their markers in
 * terrainEditor and the current selection. AddEvent is different, as it runs as the callback of an
 * ADD_EVENT that the scene has sent.
 */
using Hubbub.Engine.Rendering;

namespace Hubbub.Game.PlayerGames;

// What the map creator wants to be shown.
public sealed partial class Scene_Creator
{
    /// <summary>Replaces the map; no data leaves nothing.</summary>
    internal void HandleLoadMap(ReadOnlySpan<byte> data)
    {
        map.ClearChunks();
        TGameMap? loaded = null;
        var tiles = new PackedTiles();
        try
        {
            // With no data, loaded stays null: the map is left without blocks, and the terrain
            // editor is told that there is none.
            if (data.Length > 0)
                (loaded, tiles) = MapReader.Decode(data);
        }
        catch (InvalidDataException refused)
        {
            Log.Warning($"A map was refused: {refused.Message}");
            return;
        }
        _data = loaded;
        if (loaded != null)
            LayBlocks(loaded, tiles);
        terrainEditor.HandleLoadMap(loaded);
        Select(_selectedEvent?.id); // another map may lack it, and Delete must not reach into the old one
    }

    /// <summary>Does what a message says, or nothing of it when a part is missing.</summary>
    internal void HandleMessage(MessageType type, BsonDocument data)
    {
        try
        {
            // Types without a case do nothing. A value that is missing or of the wrong kind throws
            // while it is being read, before the scene is changed.
            switch (type)
            {
                case MessageType.UPDATE_TILE:
                    map.SetBlockAndRecompute(new BlockData(map.blockSet.GetBlock(data.Int("tileID"))), CellOf(data), recompute: true);
                    break;
                case MessageType.SET_LAYER:
                    layer = (Layer)data.Int("layerID");
                    if (layer != Layer.EVENT)
                        gizmo.Select(null);
                    break;
                case MessageType.SET_BLOCK_ID:
                    _selectedBlock = map.blockSet.GetBlock(data.Int("blockID"));
                    break;
                case MessageType.SELECT_EVENT:
                    Select(data.Text("eventID"));
                    break;
                case MessageType.UPDATE_EVENT:
                    UpdateEvent(Utility.DeserializeProtobuf<TGameMapEvent>(data.Bytes("event")));
                    break;
                case MessageType.SHOW_START_POSITION:
                    // An x of -1 stands for no start position; Refresh hides the marker when x is
                    // negative.
                    _startPos = data.Has("posX") ? CellOf(data) : new Vector3i(-1, 0, 0);
                    Refresh();
                    break;
                case MessageType.SHOW_MODEL:
                    _ = data.Text("path"); // no model is loaded from it, but it belongs to the message
                    ShowModel(data.Text("id"));
                    break;
                case MessageType.DELETE_EVENT:
                    RemoveEvent(data.Text("eventID") ?? "");
                    break;
                // A number that is no TransformType fails the condition, and the tool stays as it
                // was.
                case MessageType.SELECT_TOOL when (TransformType)data.Int("type") is var tool && Enum.IsDefined(tool):
                    gizmo.type = tool;
                    break;
            }
        }
        catch (InvalidDataException exception)
        {
            Log.Warning($"The map creator's {type} was ignored: {exception.Message}");
        }
    }

    private static Vector3i CellOf(BsonDocument data) => new(data.Int("posX"), data.Int("posY"), data.Int("posZ"));

    private void LayBlocks(TGameMap loaded, PackedTiles tiles)
    {
        // Adding a chunk's size less one before converting rounds up, so that a map ending inside
        // a chunk gets that chunk as well.
        map.chunks.Resize(
            Vector3i.zero,
            Chunk.ToChunkPosition(
                new Vector3i(loaded.sizeX + Chunk.SIZE_X - 1, loaded.sizeY + Chunk.SIZE_Y - 1, loaded.sizeZ + Chunk.SIZE_Z - 1)
            )
        );
        // The cast makes the whole product a long, since three large sizes would overflow an int.
        // Cells beyond the map's volume are ignored, and places for which there are no cells stay
        // empty.
        var count = Math.Min(tiles.Cells.Count, (long)loaded.sizeX * loaded.sizeY * loaded.sizeZ);
        for (var i = 0; i < count; i++)
        {
            if (tiles.Cells[i] == 0)
                continue;
            var (x, y, z) = loaded.CellOf(i);
            // The block's number stands above the lowest two bits, which are dropped here: a cell
            // of 21 gives block 5.
            map.SetBlock(map.blockSet.GetBlock((int)(tiles.Cells[i] >> 2)), new Vector3i(x, y, z));
        }
        // Light and shape are worked out once for the whole map, not after each block.
        map.Relight();
        map.Recompute();
    }

    private TGameMapEvent? FindEvent(string? id) => id == null ? null : _data?.events.Find(e => e.id == id);

    /// <summary>
    /// Sets the event and its marker together, as the rest of the scene expects them to belong to
    /// each other. An id that no event has leaves no event selected.
    /// </summary>
    private void Select(string? eventID)
    {
        _selectedEvent = FindEvent(eventID);
        selectedEventObject = terrainEditor.GetEventObject(eventID);
    }

    private void UpdateEvent(TGameMapEvent changed)
    {
        if (FindEvent(changed.id) is not { } known)
            return;
        // The new object takes the old one's place in the list. The selection holds the object and
        // not its id, so it has to be moved to the new one as well.
        _data!.events[_data.events.IndexOf(known)] = changed;
        if (_selectedEvent == known)
            _selectedEvent = changed;
        terrainEditor.UpdateEvent(changed);
    }

    /// <summary>The marker goes to the cell that was clicked last.</summary>
    private void AddEvent(BsonDocument reply)
    {
        var cell = _selectedBlockPos.GetValueOrDefault();
        try
        {
            // After an empty LOAD_MAP there is no map data, so the first new event creates some to
            // be kept in.
            var added = Utility.DeserializeProtobuf<TGameMapEvent>(reply.Bytes("event"));
            (_data ??= new TGameMap()).events.Add(added);
            terrainEditor.AddEvent(added.id, cell.x, cell.y, cell.z);
            Select(added.id);
            // The scene has selected the event by itself, so the map creator has to hear of it.
            SendHostMessage(MessageType.SELECT_EVENT, new BsonDocument { ["eventID"] = added.id });
        }
        catch (InvalidDataException exception)
        {
            Log.Warning($"The new event cannot be shown: {exception.Message}");
        }
    }

    /// <summary>
    /// Serves both the map creator's DELETE_EVENT and the Delete key, so it reports nothing itself;
    /// the key's handler does that. Another event that is selected stays so.
    /// </summary>
    private void RemoveEvent(string id)
    {
        terrainEditor.RemoveEvent(id);
        if (_selectedEvent?.id == id)
            Select(null);
    }

    /// <summary>
    /// Only these two ids show something; any other, null included, is passed over.
    /// </summary>
    private void ShowModel(string? id)
    {
        if (id is not ("LIGHT" or "CAMERA"))
            return;
        var shown = new GameObject(id);
        shown.Transform.SetParent(map.Transform, keepWorldPlacement: false);
        if (id == "LIGHT")
            shown.AddComponent<SceneLight>();
        else
            shown.AddComponent<Camera>().Enabled = false; // it would draw over the maker's own view
    }
}
