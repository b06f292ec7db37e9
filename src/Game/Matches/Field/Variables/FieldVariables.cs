using Hubbub.Engine.Rendering;

namespace Hubbub.Game.Matches;

/// <summary>What everything that follows a field's variables has in common.</summary>
internal static class FieldVariables
{
    /// <summary>The variable has another value now, or is there at all since a map has come.</summary>
    public static bool Concerns(this GameEvent e, int fieldVarID) =>
        e.type == GameEventType.MAP_LOADED
        || e is { type: GameEventType.MAP_VARIABLE_UPDATED, args: [FieldVariableUpdated update, ..] } && update.id == fieldVarID;

    /// <summary>Gives a model the colour of that value; without one it looks as it was built.</summary>
    public static void Choose(this BlockModel model, IReadOnlyList<Color> colors, long value) =>
        model.OwnMaterial.Set("_Color", value >= 0 && value < colors.Count ? colors[(int)value] : Color.White);
}
