using Hubbub.Engine.UI;

namespace Hubbub.Game.Inventory;

/// <summary>Draws good qualities for the places that an item's levels have opened, for a ticket.</summary>
public sealed class Panel_Inventory_Option : UpgradePanel
{
    public Inventory_Options_item options = null!;

    /// <summary>A line for each quality that may come.</summary>
    public OptionUI prefabPossible = null!;

    public Button btnAddOption = null!;

    /// <summary>What a costume lets its wearer do in a match.</summary>
    public GameObject panel_ChangeJob = null!;

    public Image img_currentJob = null!;
    public Text txtJob = null!;
    public Button btn_changeJob = null!;

    private TItem _data = null!;
    private OptionLines? _possible;

    public override string DescKey => "Popup_Inventory_Management_AddOpt_Desc";

    public override bool Suits(ResourceItem row) =>
        row.optionListID > 0 && (row.type == ResourceItem.Type.AVATAR || ResourceItem.IsAccessory(row.type, includeTrail: false));

    public override void Initialize(TItem data)
    {
        _data = data;
        var row = data.GetData()!;
        options.Set(row, data);
        (_possible ??= new OptionLines(prefabPossible)).Clear();
        foreach (var stat in (ResourceItem.Get(row.optionListID)?.addStats ?? []).GroupBy(static stat => stat.stat))
            _possible.Add().Show(stat.Key, stat.Min(static entry => entry.value), stat.Max(static entry => entry.value));

        var opensAt = GameData.Get().GetItemOpenAddOptionLevelByGrade(row).GetSafe(0, int.MaxValue);
        var ticket = MyPlayer.Get()!.GetItemByDataID(ItemIDs.SCROLL_OPTION, checkUntilAt: true, checkCount: true);
        btnAddOption.Interactable = data.level >= opensAt && ticket != null;

        var job = ResourceSkill.Get((int)data.avatar_weapon);
        panel_ChangeJob.SetActive(row.type == ResourceItem.Type.AVATAR);
        (img_currentJob.Sprite, txtJob.Text) = (job?.sprite, job?.name ?? LocalizerUtility.L("Panel_Inventory_AddOptions_NoJob"));
        img_currentJob.SetActive(job != null);
        btn_changeJob.Interactable = ticket != null;
    }

    /// <summary>Those that are there make room for new ones.</summary>
    public void OnClickToAddOption()
    {
        GameManager.Get().Play_Sub();
        if (_data.options.Count == 0)
            Draw();
        else
            GameManager
                .Get()
                .SpawnPopup_Alert(Popup_Alert.Type.YES_NO, LocalizerUtility.L("AlertUpgradeAccessoryOptions"), answer =>
                {
                    if (answer == 1)
                        Draw();
                });
    }

    /// <summary>Which one is left to chance.</summary>
    public void OnClickToChangeJob()
    {
        GameManager.Get().Play_Sub();
        GameManager
            .Get()
            .SpawnPopup_Alert(Popup_Alert.Type.YES_NO, LocalizerUtility.L("Panel_Inventory_AddOptions_Change_Job_3"), answer =>
            {
                if (answer == 1)
                    Send(_data.id, UpgradeItemType.CHANGE_AVATAR_JOB, []);
            });
    }

    private void Draw() => Send(_data.id, UpgradeItemType.OPTION_ACCESSORY, []);
}
