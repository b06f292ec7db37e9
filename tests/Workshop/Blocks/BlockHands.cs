/*
 * Turns the mouse and the digits into building on a terrain of cells. Each late update first lets
 * a digit change the choice, then sends a ray from the camera through the mouse and either takes a
 * tile away or previews one and puts it on a click. The single cursor made in OnStart shows the
 * cell that is meant, and the length of the current drag is carried from frame to frame to tell a
 * click from a turn of the view.
 */
using System.Numerics;
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Input;
using Hubbub.Engine.Maths;
using Hubbub.Engine.Objects;
using Hubbub.Engine.Physics;
using Hubbub.Engine.Rendering;
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Workshop.Blocks;

/// <summary>
/// Builds where the mouse points: a click puts the chosen tile, the right button takes one away. A drag only turns the view. The choices
/// are toggles that are named after their tiles; the digits choose, too.
/// </summary>
public sealed class BlockHands : Component
{
    private const float Reach = 25;

    /// <summary>The pixels that a hand trembles during a click.</summary>
    private const float Tremble = 8;

    /// <summary>
    /// These must be set before OnStart. Each toggle's name has to be a tile name that the town
    /// knows, as the lookup throws on others.
    /// </summary>
    public TownMap town = null!;
    public ToggleGroup choices = null!;
    public CharacterController player = null!;

    private TileCursor _cursor = null!;
    private float _dragged;

    private WorldTerrain Terrain => town.terrain;
    /// <summary>
    /// Null while no toggle is on; then Put does nothing.
    /// </summary>
    private ResourceTile? Chosen => choices.Chosen is { } toggle ? town.Tile(toggle.Name) : null;

    protected override void OnStart()
    {
        foreach (var toggle in choices.Toggles)
            toggle.GetComponentInChildren<Image>()!.Sprite = town.Tile(toggle.Name).sprite.Get();
        _cursor = Template.Create<TileCursor>("Prefabs/Terrain/TileCursor");
        _cursor.terrain = Terrain;
    }

    protected override void OnLateUpdate()
    {
        // Comes before the checks below, so digits also work while the pointer is over the
        // interface.
        ChooseByDigit();
        if (
            Camera.Main is not { } camera
            || Inputs.MousePosition == default
            || Host.Current.Interface.IsPointerOver(InputState.MouseFinger)
        )
        {
            _cursor.SetCursor(pos: null, resTile: null, default);
            return;
        }
        var ray = camera.ScreenToRay(Inputs.MousePosition);
        if (Host.Current.Input.IsHeld(MouseButton.Right))
            TakeAway(ray);
        else
            Put(ray, IsClicked());
    }

    private void Put(in Ray ray, bool now)
    {
        if (Chosen is not { } tile)
            return;
        // The larger of X and Z decides, and a tie goes to Z: a view of (0.3, -0.8, 0.5) gives
        // Z_MINUS.
        var facing = FacingBack(ray.Direction);
        var place = Terrain.GetNearestEmptyTileCoord(ray, Reach, tile, facing);
        // Dropping the place here stops both the preview and the click.
        if (place is { } cell && IsInTheWay(cell))
            place = null;
        _cursor.SetCursor(place, tile, facing);
        if (now && place is { } free)
            Terrain.PutBlock(new BlockData(Terrain.blockSet.GetBlock(tile.id), facing), free, sendPacket: false);
    }

    private void TakeAway(in Ray ray)
    {
        var place = Terrain.GetNearestTileCoord(ray, Reach);
        _cursor.SetCursor(place, resTile: null, default);
        // The cursor follows for as long as the button is held, but only the press itself takes a
        // tile.
        if (Host.Current.Input.IsPressed(MouseButton.Right) && place is { } cell)
            Terrain.PutBlock(default(BlockData), cell, sendPacket: false);
    }

    /// <summary>The player stands in that cell: nobody walls themselves in.</summary>
    private bool IsInTheWay(Vector3i cell)
    {
        // The cell and the body must truly overlap; touching is allowed. With feet at height 5,
        // the cell at 4 ends at 5 and stays free to build in, while the one at 5 is blocked.
        var body = player.Bounds;
        return Vector3.LessThanAll(cell, body.Max) && Vector3.GreaterThanAll(cell + Vector3i.one, body.Min);
    }

    /// <summary>
    /// Has to run each frame of a touch to add up its way, which is why Put gets the result even
    /// when no tile is chosen.
    /// </summary>
    private bool IsClicked()
    {
        if (!Host.Current.Input.TryGetTouch(InputState.MouseFinger, out var touch))
            return false;
        // Sums the way, not the distance from the start: 5 pixels out and 5 back make 10, which is
        // no click.
        _dragged = touch.Phase == TouchPhase.Began ? 0 : _dragged + touch.Delta.Length();
        return touch.Phase == TouchPhase.Ended && _dragged < Tremble;
    }

    private void ChooseByDigit()
    {
        // Relies on the digit keys following one another: the first toggle answers to Digit1, the
        // third to Digit3.
        for (var i = 0; i < choices.Toggles.Count; i++)
            if (Inputs.IsPressed(Key.Digit1 + i))
                choices.Toggles[i].IsOn = true;
    }

    /// <summary>The direction of a new tile, which faces its builder.</summary>
    private static BlockDirection FacingBack(Vector3 view) =>
        MathF.Abs(view.Z) >= MathF.Abs(view.X)
            ? view.Z <= 0
                ? BlockDirection.Z_PLUS
                : BlockDirection.Z_MINUS
            : view.X <= 0
                ? BlockDirection.X_PLUS
                : BlockDirection.X_MINUS;
}
