using Hubbub.Engine.Input;

namespace Hubbub.Game.Matches;

/// <summary>
/// The first block of the bar is in hand as soon as there is one; until then the hand holds the palette's first. With the remove tool
/// the first click would dig a hole. The mouse wheel goes through the bar.
/// </summary>
public sealed class TileBarMouse : Component
{
    private Panel_Tiles _bar = null!;
    private bool _hasStarted,
        _hasLent;

    private int Chosen => Array.FindIndex(_bar.cells, static cell => cell.objSelected!.ActiveSelf);

    protected override void OnCreate() => _bar = GetComponent<Panel_Tiles>()!;

    protected override void OnUpdate()
    {
        if (Host.Current.Input is { IsPointerCaught: false, UsesTouch: false } || Builder.instance == null)
            return;
        if (!_hasStarted && !_bar.hint.ActiveSelf)
            Start();
        else if (!_hasStarted && !_hasLent)
            Lend();
        if (Inputs.Wheel.Y != 0)
            Step(Chosen, -Math.Sign(Inputs.Wheel.Y));
    }

    private void Start()
    {
        _hasStarted = true;
        if (Chosen <= 0)
            Step(0, 1);
    }

    private void Lend()
    {
        _hasLent = true;
        Builder.instance!.SelectResTile(
            Popup_CustomMode_Tiles.AllowedTiles().FirstOrDefault(static tile => tile is { tab: 0, HasTemplate: false })
        );
        _bar.Refresh();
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
