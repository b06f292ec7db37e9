using Hubbub.Engine.UI;

namespace Hubbub.Game.PlayerGames;

/// <summary>An item on its way from one slot to another, with the picture that follows the finger.</summary>
/// <param name="index">The slot that it comes from, in the panel of the sender.</param>
public sealed record DraggingItem(int index, TItem data, GameObject go, Panel_Items sender)
{
    private static readonly HostLocal<DraggingItem?> Current = new();

    /// <summary>None while nothing is dragged.</summary>
    public static DraggingItem? draggingItem
    {
        get => Current.Value;
        private set => Current.Value = value;
    }

    public static void Begin(Panel_Items_Cell slot)
    {
        var copy = GameObject.CreateRectangle("Dragged item", slot.GetComponentInParent<Canvas>()!.Transform);
        copy.AddComponent<CanvasGroup>().BlocksPointer = false; // what lies below still feels the finger
        copy.Rectangle!.Size = slot.imgIcon.GameObject.Rectangle!.Size;
        var picture = copy.AddComponent<Image>();
        (picture.Sprite, picture.KeepsAspect) = (slot.imgIcon.Sprite, true);
        draggingItem = new DraggingItem(slot.index, slot.titem!, copy, slot.panelItems!);
    }

    public void Destroy()
    {
        go.Destroy();
        draggingItem = null;
    }
}
