/*
 * Lists the player's own maps and acts on the chosen one: edit, build, publish, delete, change its
 * logo or open a room for it. The lists belong to Popup_CustomMode, so Initialize has to find that
 * popup before Refresh can read them. Refresh finds the chosen map again by its id, and a click on
 * a row arrives in OnCell. After a change is saved on the server the popup is told to request the
 * lists again; nothing is altered in them here.
 */
using System.Globalization;
using System.Security.Cryptography;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Lobby;

/// <summary>The player's own maps. One of them is chosen, with all that can be done with it.</summary>
public sealed class Panel_CustomMode_Create : UIPanel_New
{
    private const int NumberOfSecrets = 10_000;

    public UITableView tableMyMaps = null!;

    /// <summary>About the chosen map, or the notice that there is none.</summary>
    public GameObject objPanelSelected = null!,
        emptyTextUI = null!;

    public Text textPublishedMaps = null!,
        textTotalLikes = null!,
        textTotalPlays = null!;
    public Text textSelectedMapName = null!,
        textSelectedMapContents = null!,
        textSelectedMapDesc = null!;
    public Image imageSelectedMap = null!;

    private Popup_CustomMode mode = null!;
    /// <summary>
    /// Null while there is no map to choose; what acts on a map then does nothing beyond the click.
    /// </summary>
    private TCustomMap? selectedMap;

    /// <summary>Opens a map in a room that nobody else finds, to build on it.</summary>
    public static void Build(string name, long mapID)
    {
        // The upper bound is exclusive, so the secret runs from 0 to 9999. It is not padded: 42
        // becomes "42", not "0042".
        var secret = RandomNumberGenerator.GetInt32(NumberOfSecrets).ToString(CultureInfo.InvariantCulture);
        // A level limit of 1 is one that the room rows do not show.
        GameManager.Get().CreateRoom(name, RoomMode.CUSTOM, secret, levelLimit: 1, mapID, playMode: false);
    }

    public override void Initialize(GameObject parent)
    {
        base.Initialize(parent);
        mode = parent.GetComponent<Popup_CustomMode>()!;
    }

    /// <summary>The lists that are there already are shown until the server has sent newer ones.</summary>
    public override void Show()
    {
        base.Show();
        Refresh();
    }

    public override void Refresh()
    {
        // A hidden tab skips the work; Show calls this again when the tab opens.
        if (!GameObject.ActiveSelf)
            return;
        var maps = mode.CustomMaps.mines;
        // An answer brings new objects, so the choice is carried over by id. If map 7 was chosen
        // and is still listed, its new entry is taken; if it is gone, the first map is; with an
        // empty list the result is null.
        selectedMap = maps.Find(map => map.id == selectedMap?.id) ?? maps.FirstOrDefault();
        // Comes after the choice, because the rows compare their ids with selectedMap to find out
        // which one is marked.
        InitTable(tableMyMaps, maps);
        textPublishedMaps.Text = Total("Popup_CustomMode_PublishCount", maps.Count);
        textTotalLikes.Text = Total("Popup_CustomMode_TotalLikes", maps.Sum(map => map.likeCount));
        textTotalPlays.Text = Total("Popup_CustomMode_TotalPlays", maps.Sum(map => map.playCount));
        RefreshUI();
    }

    public void MyMaps_ScrollsToTop() => tableMyMaps.ScrollsToTop();

    public void OnClickToCreateMap()
    {
        PlayClick();
        // It is listed also when its building room cannot be entered. The way there has the cover, which this answer would take away
        OpenDialog().Initialize(() => mode.RequestGet(withLoading: false));
    }

    public void OnClickEditMapInfo()
    {
        PlayClick();
        if (selectedMap is { } map)
            OpenDialog().Initialize(map, join: false, edit: true, () => mode.RequestGet());
    }

    public void OnClickEditMap()
    {
        PlayClick();
        if (selectedMap is { } map)
            Build(map.name, map.id);
    }

    public void OnChangeMapLogo()
    {
        PlayClick();
        if (selectedMap != null)
            LogoUpload.Pick("Select", path => PlatformManager.Get().Run(UploadMapLogo(null, path))); // it outlasts the tab
    }

    /// <summary>Gives the selected map a logo: the picture in those bytes, or without them the file at that path.</summary>
    public IEnumerator<Wait?> UploadMapLogo(byte[]? bytes, string path)
    {
        // An iterator's body starts only when it is first advanced, so this takes the map that is
        // selected then. From there on the local keeps it, and a later choice does not redirect
        // the upload.
        if (selectedMap is { } map)
            yield return Wait.For(
                LogoUpload.Upload(bytes, path, $"maps/{map.id}/logo", () => mode.OrNull()?.RequestGet(), showsAnswer: false)
            );
    }

    public void OnClickPublishMap() => Ask("Popup_CustomMode_ApplyPublish", delete: false);

    public void OnClickDeleteMap() => Ask("Popup_CustomMode_ApplyDelete", delete: true);

    public void OnClickToCreateRoom()
    {
        PlayClick();
        if (selectedMap is not { } map)
            return;
        var dialog = GameManager.Get().SpawnPopup_Normal<Popup_CreateRoom>();
        dialog.Initialize(RoomMode.CUSTOM, map.id);
        // Set after Initialize, so that the name of the map is what stands in the title.
        dialog.txtTitle.Text = map.name;
    }

    public void OnClickQuickJoin()
    {
        PlayClick();
        // No particular room is meant, so the mode plus QUICK_JOIN_ROOM_ID stands in place of a
        // room's id, and customMapID says which map it has to be.
        if (selectedMap is { } map)
            GameManager.Get().JoinRoom(RoomMode.CUSTOM + Constants.QUICK_JOIN_ROOM_ID, customMapID: map.id, name: map.name);
    }

    private static Popup_CustomMode_Create OpenDialog() => GameManager.Get().SpawnPopup_Normal<Popup_CustomMode_Create>();

    private static string Total(string key, int count) => $"{LocalizerUtility.L(key)} : {count}";

    /// <summary>
    /// The function that fills a row reads selectedMap when it is called, not when the table is set
    /// up. That is why OnCell can move the mark with ReloadData alone.
    /// </summary>
    private void InitTable(UITableView table, List<TCustomMap> results) =>
        table.Initialize(results.Count, (row, cell) =>
            cell.GetComponent<Cell_CustomMode_Map>()!.Initialize(results[row], OnCell, selected: results[row].id == selectedMap?.id)
        );

    private void OnCell(TCustomMap data)
    {
        // Has to change first: both the details and the reloaded rows are made from it.
        selectedMap = data;
        RefreshUI();
        tableMyMaps.ReloadData();
    }

    private void RefreshUI()
    {
        // The notice and the details take turns. Without a map the old texts stay in the hidden
        // panel.
        ActiveEmpty(selectedMap == null);
        if (selectedMap is not { } map)
            return;
        CustomMapInfo.ShowLogo(imageSelectedMap, map.imageURL, map.mode);
        textSelectedMapName.Text = map.name;
        textSelectedMapContents.Text = ModeInfo.NameOf(map.mode);
        textSelectedMapDesc.Text = map.desc;
    }

    private void ActiveEmpty(bool active)
    {
        emptyTextUI.SetActive(active);
        objPanelSelected.SetActive(!active);
    }

    private void Ask(string question, bool delete)
    {
        PlayClick();
        if (selectedMap is not { } map)
            return;
        Action<string, Action> confirm = delete ? Prompts.ConfirmForGood : Prompts.Confirm;
        // The map is held in a local, so a Refresh that changes the selection while the question
        // is open does not change which map is published or deleted.
        confirm(LocalizerUtility.L(question, map.name), () => Publish(map.id, delete));
    }

    /// <summary>
    /// Publishing and deleting are the same request, told apart by the flag. The popup may be gone
    /// when the answer comes; otherwise it clears its search and asks for the lists anew.
    /// </summary>
    private void Publish(long mapID, bool delete) =>
        WorldClient
            .Get()
            .Ask<PublishCustomMap.Result>(
                new PublishCustomMap { id = mapID, delete = delete },
                _ => mode.OrNull()?.RefreshInputKeyword(),
                withLoading: true
            );
}
