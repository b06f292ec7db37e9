using Hubbub.Engine.Input;

namespace Hubbub.Game.PlayerGames;

/// <summary>
/// The mouse of a block world; its wheel goes through the quick slots. Where the game's scripts offer something to click, the pointer
/// stays free and a drag looks around.
/// </summary>
public sealed class WorldMouse : SteeringMouse
{
    public Panel_Items_QuickSlot quickSlots = null!;

    protected override bool IsSteering => MyPlayingGame.Get()?.scriptManager.Stage.NeedsPointer != true;

    protected override void OnUpdate()
    {
        var cells = quickSlots.cells;
        if (Host.Current.Input.IsPointerCaught && Inputs.Wheel.Y != 0)
        {
            var chosen = Array.FindIndex(cells, static cell => cell.selected);
            quickSlots.SelectQuickSlot((chosen - Math.Sign(Inputs.Wheel.Y) + cells.Length) % cells.Length);
        }
        for (var i = 0; i < cells.Length; i++)
            if (Inputs.IsPressed(Key.Digit1 + i) && PlayerControls.HasKeys)
                quickSlots.SelectQuickSlot(i);
    }
}
