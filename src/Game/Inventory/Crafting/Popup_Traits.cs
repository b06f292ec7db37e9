using Hubbub.Engine.UI;

namespace Hubbub.Game.Inventory;

/// <summary>Traits for the modes: what practice there lets the player learn, and what of it he wears.</summary>
public sealed class Popup_Traits : UIPopup
{
    private const float NotLearned = 0.5f;

    /// <summary>A tab for each mode.</summary>
    public CellRow tab = null!;

    /// <summary>For the traits of people, and of zombies.</summary>
    public Toggle[] tabTarget = [];

    /// <summary>A row for each kind of traits: a text "Name" and the cells "Traits" with "Icon", "Equipped" and "Selected".</summary>
    public CellRow categories = null!;

    public Image imgIcon = null!;
    public Text txtName = null!,
        txtDesc = null!;

    /// <summary>What the player needs to learn it.</summary>
    public OptionUI panelTraitPoint = null!,
        panelModeEXP = null!;

    /// <summary>Of what he does not have yet.</summary>
    public Color colorMissing;

    public Button btLearn = null!,
        btEquip = null!;

    /// <summary>Instead of the way to put on what is worn.</summary>
    public GameObject objEquipped = null!;

    private List<TraitLine> _lines = [];
    private TraitLine _line = null!;
    private ResourceItem? _selectedTrait;
    private bool _isForZombies;
    private bool changed;

    /// <summary>Something could be learned.</summary>
    public static bool HasNew() => TraitLine.All.Any(static line => line.Traits.Any(line.CanLearn));

    protected override void OnStart()
    {
        _lines = [.. TraitLine.All];
        _line = _lines[0];
        tab.Show(_lines, FillTab);
        tabTarget[0].IsOn = true;
        base.OnStart();
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        LobbyScene.Current?.ShowUnit(isHuman: true);
    }

    public override void HandleEvent(GameEvent e)
    {
        if (e.type == GameEventType.MY_PLAYER_UPDATED)
            Refresh();
    }

    public override void Refresh()
    {
        var traits = _line.Traits.Where(trait => trait.ContainsTag(_isForZombies ? Tag.ZOMBIE : Tag.HUMAN)).ToArray();
        if (!traits.Contains(_selectedTrait))
            _selectedTrait = traits.FirstOrDefault();
        categories.Show([.. traits.GroupBy(static trait => trait.traitCategory)], (row, category) =>
        {
            row.Get<Text>("Name")!.Text = LocalizerUtility.L($"TraitCategory_{category.Key}");
            row.Get<CellRow>("Traits")!.Show([.. category], FillTrait);
        });
        if (_selectedTrait != null)
            ShowTrait(_selectedTrait);
    }

    public void OnClickToTarget(int target)
    {
        GameManager.Get().Play_Sub();
        _isForZombies = target == 1;
        LobbyScene.Current?.ShowUnit(isHuman: !_isForZombies);
        Refresh();
    }

    public void OnLearnTrait()
    {
        GameManager.Get().PlayClick_Default();
        WorldClient
            .Get()
            .Ask<LearnTrait.Result>(
                new LearnTrait { itemID = _selectedTrait!.id },
                _ =>
                {
                    changed = true;
                    GameManager.Get().PlayFX("SFX_UI_Acquire_Default");
                },
                withLoading: true
            );
    }

    /// <summary>Where there is more than one place the player chooses it.</summary>
    public void OnEquipTrait()
    {
        GameManager.Get().PlayClick_Default();
        var (trait, places) = (_selectedTrait!, _line.Places);
        if (places == 1)
            Equip(0);
        else
            GameManager
                .Get()
                .ShowPopup<Popup_Select>()
                .Initialize(
                    LocalizerUtility.L("Popup_Traits_SelectSlot"),
                    trait.name,
                    [.. Enumerable.Range(1, places).Select(static place => LocalizerUtility.L("Popup_Traits_Slot", place))],
                    Equip
                );

        void Equip(int slot)
        {
            if (slot >= 0)
                WorldClient
                    .Get()
                    .Ask<EquipTrait.Result>(new EquipTrait { itemID = trait.id, slot = slot }, _ => changed = true, withLoading: true);
        }
    }

    public override void OnCancel()
    {
        base.OnCancel();
        if (changed)
            GameManager.Get().DispatchEvent(GameEventType.TRY_LOGIN_EDGE);
    }

    public void OnReset()
    {
        GameManager.Get().Play_Sub();
        var request = new BuyResetTraits { mode = _line.Row.param1 };
        GameManager
            .Get()
            .SpawnPopup_Alert(Popup_Alert.Type.YES_NO, LocalizerUtility.L("Popup_Traits_Reset"), answer =>
            {
                if (answer == 1)
                    WorldClient.Get().Ask<BuyResetTraits.Result>(request, withLoading: true);
            });
    }

    public void OnHelp()
    {
        GameManager.Get().Play_Sub();
        GameManager.Get().SpawnPopup_Alert(Popup_Alert.Type.OK, LocalizerUtility.L("Popup_Traits_Help"));
    }

    private void FillTab(GameObject cell, TraitLine line)
    {
        var toggle = cell.GetComponent<Toggle>()!;
        toggle.Label = LocalizerUtility.L($"Mode_{line.Mode}");
        toggle.IsOn = line == _line;
        toggle.SetOnClick(() =>
        {
            GameManager.Get().Play_Sub();
            _line = line;
            Refresh();
        });
    }

    private void FillTrait(GameObject cell, ResourceItem trait)
    {
        var icon = cell.Get<Image>("Icon")!;
        (icon.Sprite, icon.Color) = (trait.sprite, new Color(1, 1, 1, TraitLine.IsLearned(trait) ? 1 : NotLearned));
        cell.Get("Equipped")!.SetActive(_line.IsWorn(trait));
        cell.Get("Selected")!.SetActive(trait == _selectedTrait);
        cell.GetComponent<Button>()!
            .SetOnClick(() =>
            {
                GameManager.Get().PlayClick();
                _selectedTrait = trait;
                Refresh();
            });
    }

    private void ShowTrait(ResourceItem trait)
    {
        var (points, isLearned, isWorn) = (MyPlayer.Get()?.wallet.traitPoint ?? 0, TraitLine.IsLearned(trait), _line.IsWorn(trait));
        imgIcon.Sprite = trait.sprite;
        (txtName.Text, txtDesc.Text) = (trait.name, trait.desc);
        panelTraitPoint.SetActive(!isLearned);
        panelModeEXP.SetActive(!isLearned);
        ShowNeed(panelTraitPoint, "star", LocalizerUtility.L("NeedTraitPoint"), points, trait.traitPrice);
        ShowNeed(panelModeEXP, "up", _line.Row.name, _line.Experience, trait.traitEXPPrice);
        btLearn.SetActive(!isLearned);
        btEquip.SetActive(isLearned && !isWorn);
        objEquipped.SetActive(isWorn);
    }

    private void ShowNeed(OptionUI line, string icon, string name, long owned, int needed)
    {
        line.Show(icon, name, $"{owned:#,##0} / {needed:#,##0}");
        line.textvalue.Color = owned < needed ? colorMissing : null;
    }
}
