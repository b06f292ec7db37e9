using System.Globalization;
using Hubbub.Engine.Input;
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>The first places of the bag, at hand by a press or by the number keys.</summary>
[Rectangle]
public sealed class Panel_Shortcut : Component
{
    private const int ForZombies = 2000;

    private static readonly Key[] Keys = [Key.Digit1, Key.Digit2, Key.Digit3, Key.Digit4, Key.Digit5];

    /// <summary>Goes away while there is nothing to take.</summary>
    public GameObject content = null!;

    /// <summary>Each has an Icon, a Count and a Selected.</summary>
    public Button[] buttons = [];

    public void OnClickItem(int idx)
    {
        if (Scene_Game.Get()?.room.myTRoomPlayerItems.ElementAtOrDefault(idx)?.titem is not { } item || MyPlayerUnit.Get() is not { } unit)
            return;
        var isForHim = unit.isZombie ? item.dataID == ForZombies : item.dataID > 0;
        EdgeClient.Get().SendPacket(new SwitchWeapon { itemID = isForHim ? item.id : 0 });
    }

    protected override void OnUpdate()
    {
        if (Scene_Game.Get() is not { } scene || MyPlayerUnit.Get() is not { } unit)
            return;
        var items = scene.room.myTRoomPlayerItems;
        content.SetActive(!unit.tunit.dead && items.Take(buttons.Length).Any(item => item.titem.dataID > 0));
        if (!content.ActiveSelf)
            return;
        for (var i = 0; i < buttons.Length; i++)
            Show(buttons[i], items.ElementAtOrDefault(i), unit);
        if (!PlayerControls.HasKeys)
            return;
        var pressed = Array.FindIndex(Keys, Inputs.IsPressed);
        if (pressed >= 0)
            OnClickItem(pressed);
    }

    private static void Show(Button button, TItemSafe? item, MyPlayerUnit unit)
    {
        var (titem, row) = (item?.titem, item?.titem.GetData());
        button.Interactable = row != null;
        button.Get<Image>("Icon")!.Sprite = row?.sprite.Get();
        button.Get<Text>("Count")!.Text = item is { count: > 1 } ? item.count.ToString(CultureInfo.InvariantCulture) : "";
        button.Get("Selected")!.SetActive(row != null && unit.tunit.clothes?.weapon?.id == titem!.id);
    }
}
