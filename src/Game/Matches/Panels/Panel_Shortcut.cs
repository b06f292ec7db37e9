using Hubbub.Engine.Input;
using Hubbub.Engine.Templates;

namespace Hubbub.Game.Matches;

/// <summary>The first places of the bag, at hand by a press, the number keys or the wheel.</summary>
[Rectangle]
public sealed class Panel_Shortcut : Component
{
    /// <summary>The only item that a zombie can hold.</summary>
    private const int ForZombies = 2000;

    private static readonly Key[] Keys = [Key.Digit1, Key.Digit2, Key.Digit3, Key.Digit4, Key.Digit5];

    /// <summary>Is not drawn while all places are empty, nor to who builds: the digits and the wheel choose blocks there.</summary>
    public GameObject content = null!;

    public Cell_Shortcut[] buttons = [];

    public void OnClickItem(int idx)
    {
        if (
            Scene_Game.Get() is not { myPlayerUnit: { } me } scene
            || scene.room.myTRoomPlayerItems.ElementAtOrDefault(idx)?.titem is not { } item
        )
            return;
        var canHold = me.isZombie ? item.dataID == ForZombies : item.dataID > 0;
        EdgeClient.Get().SendPacket(new SwitchWeapon { itemID = canHold ? item.id : 0 });
    }

    public void Refresh()
    {
        if (Scene_Game.Get() is not { myPlayerUnit: { } unit } scene)
            return;
        var items = scene.room.myTRoomPlayerItems;
        var hasAny = false;
        for (var i = 0; i < buttons.Length; i++)
        {
            var item = i < items.Count ? items[i].titem : null;
            hasAny |= item?.GetData() != null;
            buttons[i].Show(item, unit);
        }
        content.SetActive(hasAny && !scene.room.isBuilding);
    }

    protected override void OnUpdate()
    {
        Refresh();
        if (!PlayerControls.HasKeys || DialogKeys.Get().IsAnyOpen || !content.ActiveSelf)
            return;
        if (Array.FindIndex(Keys, Inputs.IsPressed) is >= 0 and var pressed)
            OnClickItem(pressed);
        else if (Host.Current.Input.IsPointerCaught && Inputs.Wheel.Y != 0)
            Turn(-Math.Sign(Inputs.Wheel.Y));
    }

    /// <summary>The wheel goes on to the next weapon. It passes over food and the like, which choosing would use up.</summary>
    private void Turn(int way)
    {
        var items = Room.Get()?.myTRoomPlayerItems;
        var held = Array.FindIndex(buttons, static button => button.objSelected.ActiveSelf);
        var from = held < 0 && way < 0 ? 0 : held;
        for (var step = 1; step <= buttons.Length; step++)
        {
            var place = (from + way * step + buttons.Length) % buttons.Length;
            if (place == held || items?.ElementAtOrDefault(place)?.titem.GetData()?.type != ResourceItem.Type.WEAPON)
                continue;
            OnClickItem(place);
            return;
        }
    }
}
