using Hubbub.Engine.Input;
using Hubbub.Engine.Services;

namespace Hubbub.Game.Matches;

/// <summary>
/// The bar of tiles for the mouse. The wheel goes through it, and it starts with a block in hand: with the remove tool the first click
/// would dig a hole.
/// </summary>
public sealed class TileBarMouse : Component
{
    private Panel_Tiles _bar = null!;
    private bool _hasStarted;

    private int Chosen => Array.FindIndex(_bar.cells, static cell => cell.Get("Selected")!.ActiveSelf);

    protected override void OnCreate() => _bar = GetComponent<Panel_Tiles>()!;

    protected override void OnUpdate()
    {
        if (!Host.Current.Input.IsPointerCaught || Builder.instance == null)
            return;
        if (!_hasStarted)
            Start();
        if (Inputs.Wheel.Y != 0)
            Step(Chosen, -Math.Sign(Inputs.Wheel.Y));
    }

    private void Start()
    {
        _hasStarted = true;
        var slots = Enumerable.Range(1, _bar.cells.Length - 1);
        if (!slots.Any(static slot => Preferences.Has(Panel_Tiles.KeyOf(slot))))
            foreach (var (slot, tile) in slots.Zip(Popup_CustomMode_Tiles.AllowedTiles().Where(static tile => tile.tab == 0)))
                Panel_Tiles.SetRegisteredTileID(slot, tile.id);
        _bar.Refresh();
        if (Builder.selectedResTile == null)
            Step(0, 1);
    }

    /// <summary>On to the next cell that holds something.</summary>
    private void Step(int from, int way)
    {
        var count = _bar.cells.Length;
        for (var i = 1; i < count; i++)
            if (_bar.Pick((Math.Max(0, from) + way * i + count) % count))
                return;
    }
}
