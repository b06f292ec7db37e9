/*
 * Drives drag and drop with mouse events that go through the input of a running test host. The
 * constructor lines up three slots, of which the first and the last hold item 7 and the middle one
 * is empty. Post sends an event and steps the host once, so the assertions see what the event has
 * done. The drag itself is kept in static fields of DragObject, and a finished one shows as a swap
 * request that Swaps counts in the log.
 */
using System.Numerics;
using Hubbub.Engine.Input;
using Hubbub.Engine.Maths;
using Hubbub.Engine.Objects;
using Hubbub.Engine.UI;
using Hubbub.Game.Tests.Data;
using network;

namespace Hubbub.Game.Tests.Core;

public sealed class DragTests : IDisposable
{
    private readonly DataWorld _world = new();
    private readonly Canvas _canvas;
    private readonly DropObject[] _slots;

    /// <summary>Nobody is connected, so each request to the server leaves a line in the log.</summary>
    private int Swaps => _world.Host.Lines.Count(static line => line.Contains(nameof(SwapGameItem)));

    public DragTests()
    {
        _world.Table("Items", "<Item ID='7'/>").Load();
        _canvas = GameObject.CreateRectangle("canvas").AddComponent<Canvas>();
        _slots = [Slot(0, 7), Slot(1, null), Slot(2, 7)];
        _world.Host.Step();
    }

    public void Dispose() => _world.Dispose();

    [Fact]
    public void WhatLiesInASlotIsDroppedOnAnotherOne()
    {
        Press(_slots[0]);
        Move(_slots[1]);
        Assert.Equal((0, true), (DragObject.draggingIndex, _slots[1].imgDropBorder.ActiveSelf));
        // The dragged object has its position at the pointer, which Move has put in the middle of
        // the slot.
        Assert.Equal(
            Middle(_slots[1]),
            new Vector2(DragObject.draggingObject!.Transform.Position.X, DragObject.draggingObject.Transform.Position.Y)
        );
        Move(_slots[2]);
        Assert.False(_slots[1].imgDropBorder.ActiveSelf);
        Release();
        // Passing over slot 1 asks for nothing. Only the slot under the release counts.
        Assert.Equal(1, Swaps);
        Assert.Equal((-1, null, Color.White), (DragObject.draggingIndex, DragObject.draggingObject, _slots[0].imgIcon.Color!.Value));

        Press(_slots[2]); // and back where it came from
        Move(_slots[1]);
        Move(_slots[2]);
        Release();
        Press(_slots[1]); // there is nothing in it
        Move(_slots[0]);
        Assert.Null(DragObject.draggingObject);
        Release();
        // Neither a drag that ends in its own slot nor one from an empty slot adds a request to
        // the first one.
        Assert.Equal(1, Swaps);
    }

    [Fact]
    public void APanelThatClosesTakesItsDragAlong()
    {
        Press(_slots[0]);
        Move(_slots[1]);
        // Hiding the source has to reset the static fields by itself, because the release comes
        // only afterwards and must not swap anything.
        _slots[0].GameObject.SetActive(false);
        Assert.Equal((-1, null), (DragObject.draggingIndex, DragObject.draggingObject));
        Release();
        Assert.Equal(0, Swaps);
    }

    [Fact]
    public void AFingerBelongsToOneControlUntilItIsGone()
    {
        Press(_slots[0]);
        var finger = TouchUtility.GetFreeTouch(check: false)!.Value.Finger;
        Assert.Null(TouchUtility.GetFreeTouch(check: true)); // it rests on a slot
        // This claims the finger, so from here on even the unchecked search finds none, until the
        // release lets it go.
        TouchUtility.HandleTouchBegin(finger);
        Assert.Null(TouchUtility.GetFreeTouch(check: false));
        Release();
        _world.Host.Step();
        Press(_slots[0]); // the mouse is the same finger again
        Assert.NotNull(TouchUtility.GetFreeTouch(check: false));
        Release();
    }

    private DropObject Slot(int index, int? item)
    {
        var panel = GameObject.CreateRectangle($"slot {index}", _canvas.Transform);
        // The slots have their middles at -200, 0 and 200 and are 100 wide, so they don't overlap
        // and a pointer in one middle hits one slot.
        panel.Rectangle!.AnchoredPosition = new Vector2(index * 200 - 200, 0);
        // The panel stays off until its icon, border and size are set, so its components are not
        // active with half of their fields.
        panel.SetActive(false);
        panel.AddComponent<Panel>().Color = Color.White;
        var slot = panel.AddComponent<DropObject>();
        slot.imgIcon = GameObject.CreateRectangle("icon", panel.Transform).AddComponent<Image>();
        slot.imgDropBorder = GameObject.CreateRectangle("border", panel.Transform);
        panel.AddComponent<DragObject>();
        panel.Rectangle.Size = new Vector2(100);
        panel.SetActive(true);
        slot.index = index;
        slot.Refresh(item is { } id ? new TItem { dataID = id } : null);
        return slot;
    }

    private void Press(DropObject on) => Post(InputEvent.MouseDown(Middle(on)));

    private void Move(DropObject to) => Post(InputEvent.MouseMove(Middle(to)));

    private void Release() => Post(InputEvent.MouseUp(_world.Host.Host.Input.MousePosition));

    private void Post(InputEvent input)
    {
        _world.Host.Host.Input.Post(input);
        _world.Host.Step();
    }

    private static Vector2 Middle(DropObject slot) => slot.GameObject.Rectangle!.ToScreen(slot.GameObject.Rectangle.Rect.Center);
}
