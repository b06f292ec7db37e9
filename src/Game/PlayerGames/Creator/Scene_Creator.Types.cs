namespace Hubbub.Game.PlayerGames;

public sealed partial class Scene_Creator
{
    /// <summary>What the map creator and its view say to each other.</summary>
    public enum MessageType
    {
        LOAD_MAP = 1,
        UPDATE_TILE = 2,
        DOUBLE_CLICK_EVENT = 3,
        SET_LAYER = 4,
        SET_BLOCK_ID = 5,
        SELECT_EVENT = 6,
        UPDATE_EVENT = 7,
        ADD_EVENT = 8,
        SHOW_START_POSITION = 9,
        SHOW_MODEL = 10,
        DELETE_EVENT = 11,
        ACTIVATE_WINDOW = 12,
        SELECT_TOOL = 13,
        SAVE_PROJECT = 14,
        UNDO = 15,
        REDO = 16,
        MOVE_EVENT = 17,
        SCALE_EVENT = 18,
        ROTATE_EVENT = 19,
    }

    /// <summary>What clicks work on.</summary>
    public enum Layer
    {
        TILE_1 = 0,
        EVENT = 4,
        OBJECT = 6,
    }
}
