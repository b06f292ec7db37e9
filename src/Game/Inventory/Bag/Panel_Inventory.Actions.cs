namespace Hubbub.Game.Inventory;

// What the player does with one item, and the two popups that show it.
public abstract partial class Panel_Inventory
{
    private Popup_Inventory_Info? popupInfo;
    private Popup_Inventory_Management? popupMangement;

    /// <summary>The item that the open popups show.</summary>
    [RuntimeState]
    public TItem? selectData { get; private set; }

    private bool HasPopup => popupInfo != null || popupMangement != null;

    /// <summary>Makes the open popups show another item.</summary>
    public void Change_SelectData(TItem item)
    {
        if (!HasPopup)
            return;
        selectData = item;
        Refresh_Data(_items);
    }

    /// <summary>The Return that opened it leaves the keyboard on the card, so the next one gives the answer.</summary>
    public void OnItemInfo(TItem data)
    {
        if (popupInfo != null && selectData?.id == data.id && Host.Current.Interface.Focus.Reached != null)
            DialogKeys.PressPrimary(popupInfo.GameObject);
        else if (data.GetData()?.type != ResourceItem.Type.AVATAR_EMOTION)
            SpawnPopupItemInfo(data);
    }

    /// <summary>The lock shows at once; the server's record replaces the item later.</summary>
    public void OnItemLocked(TItem data)
    {
        data.locked = !data.locked;
        WorldClient.Get().SendPacket(new LockCashItem { itemID = data.id, locked = data.locked });
        card_Item_Cell.GetCard(data.id)?.Refresh_ButtonLockButton();
        popupInfo?.Refresh_Buttons();
    }

    public void OnPlayEmotion(TItem data) => LobbyScene.Current?.PlayEmotion(data.dataID);

    /// <summary>Puts the item on or takes it off. Cards and slots follow when the server's update has come.</summary>
    public void OnEquip(TItem data)
    {
        var row = data.GetData();
        var request = new UseCashItem { itemID = data.id, param2 = OwnedItems.IsEquipment(row) && OwnedItems.IsWorn(data) ? 1 : 0 };

        // The edge server reads the player's equipment only at a login.
        WorldClient
            .Get()
            .Ask<UseCashItem.Result>(
                request,
                judge: Judge.Quiet,
                onRefusal: static result => GameManager.Get().HandleCommonStatus(result),
                onEnd: static () => GameManager.Get().DispatchEvent(GameEventType.TRY_LOGIN_EDGE)
            );
        if (row?.type is ResourceItem.Type.AVATAR or ResourceItem.Type.ZOMBIE_AVATAR || OwnedItems.IsAccessory(row))
            LobbyScene.Current?.ShowUnit(isHuman: row!.type != ResourceItem.Type.ZOMBIE_AVATAR);
    }

    public void OnEnhance(TItem data) => ShowPopupEnhance(data);

    /// <summary>An open popup is reused, so that its closing never clears the selection of a newer one.</summary>
    public void SpawnPopupItemInfo(TItem data)
    {
        selectData = data;
        if (popupInfo == null)
        {
            popupInfo = GameManager.Get().SpawnPopup<Popup_Inventory_Info>(parent?.TransSidePopup_Root);
            popupInfo.InitCallback(OnEquip, OnItemLocked, OnEnhance);
            popupInfo.AddCallback_Hide(OnInfoHidden);
            parent?.SetActiveSidePopupBackImage(true);
        }
        else
            GameManager.Get().AddPopups(popupInfo); // the keyboard returns to the card that it shows from now on
        popupInfo.Initialize(data, OwnedItems.IsWorn(data));
    }

    public void ShowPopupEnhance(TItem data)
    {
        popupMangement = GameManager.Get().SpawnPopup_Normal<Popup_Inventory_Management>();
        popupMangement.Initialize(data, datas);
        parent?.MakeRoomFor(popupMangement);
        popupMangement.AddCallback_Hide(OnManagementHidden);
    }

    private void OnInfoHidden(GameObject popup)
    {
        popupInfo = null;
        selectData = null;
        parent?.SetActiveSidePopupBackImage(false);
    }

    private void OnManagementHidden(GameObject popup)
    {
        popupMangement = null;
        Spawn_Cards();
    }

    private void RefreshPopups()
    {
        if (!HasPopup)
            return;
        var kind = selectData?.GetData()?.type ?? ResourceItem.Type.AVATAR;
        selectData = Array.Find(datas, item => item.id == selectData?.id)
            ?? datas.Where(item => item.GetData()!.type == kind).MaxBy(static item => item.id);
        if (selectData == null)
            popupInfo?.Hide(); // the last of its kind was sold
        else
            popupInfo?.Refresh_Data(selectData);
        popupMangement?.Refresh_Data(selectData, datas);
    }
}
