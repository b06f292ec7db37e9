using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Shop;

/// <summary>Narrows the shelf of people down to one sort of them. The tuning values have the sorts; the first one is all.</summary>
[Rectangle]
public sealed class Panel_ShopSmallTab : Component
{
    public CellRow cells = null!;

    public Signal Changed { get; } = new();

    [RuntimeState]
    public int selectTab { get; private set; }

    public void Initialize() => cells.Show([.. (GameData.Get().GetStringArray("Character_Type") ?? []).Index()], (cell, sort) =>
        {
            var tab = cell.GetComponent<Toggle>()!;
            tab.Label = LocalizerUtility.L(sort.Item);
            tab.SetWithoutNotify(sort.Index == selectTab);
            tab.SetOnClick(() => ActiveSubTab(sort.Index));
        });

    private void ActiveSubTab(int selectNum)
    {
        if (selectNum == selectTab)
            return;
        selectTab = selectNum;
        Changed.Invoke();
    }
}
