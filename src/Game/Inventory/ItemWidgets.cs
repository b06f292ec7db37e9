using Hubbub.Engine.UI;

namespace Hubbub.Game.Inventory;

/// <summary>Small steps that the item screens share.</summary>
internal static class ItemWidgets
{
    /// <summary>The entries of a sort drop-down; their places are the sort keys.</summary>
    public static string[] OrderLabels() =>
        [LocalizerUtility.L("Filter_Latest"), LocalizerUtility.L("Filter_Star"), LocalizerUtility.L("Filter_Rarity")];

    /// <summary>Works also while the toggles are hidden, when their group does not look after them.</summary>
    public static void SwitchOnOnly(this Toggle[] toggles, int index)
    {
        foreach (var (i, toggle) in toggles.Index())
            toggle.SetWithoutNotify(i == index);
    }

    public static void ShowLevel(this GameObject[] stars, int level)
    {
        for (var i = 0; i < stars.Length; i++)
            stars[i].SetActive(i < level);
    }

    /// <summary>Fills a card that is only there to be looked at.</summary>
    public static void Display(this Card_Item card, TItem item)
    {
        card.Initialize(item, isEquiped: OwnedItems.IsWorn(item));
        card.InitCallback();
        card.SetButtonLockButton(item.locked);
    }

    /// <summary>Fills a card that a click ticks as the material of an upgrade.</summary>
    public static void OfferAsMaterial(this Card_Item card, TItem item, bool isTicked, Action<TItem> onClick)
    {
        card.Initialize(item, isTicked, clickSoundString: UISounds.Check);
        card.InitCallback(onClick);
        card.SetButtonLockButton(false);
    }

    /// <summary>Hides a template and removes the copies that were made of it.</summary>
    public static void RemoveCopies(GameObject template)
    {
        template.SetActive(false);
        Utility.DestroyAllChildren(template.Transform.Parent!, onlyActive: true, immediate: true);
    }

    /// <summary>Replaces the visible siblings of a template by one copy of it for each thing.</summary>
    public static TCell[] ShowCopies<TCell, T>(TCell template, IEnumerable<T> things, Action<TCell, T> fill)
        where TCell : Component
    {
        RemoveCopies(template.GameObject);
        return [.. things.Select(Copy)];

        TCell Copy(T thing)
        {
            var cell = template.Clone(template.Transform.Parent, active: true);
            fill(cell, thing);
            return cell;
        }
    }

    /// <summary>Dims a button whose cost is not met. It still sends: the server has the last word and says what is missing.</summary>
    public static void Dim(Button button, bool isDimmed)
    {
        var group = button.GetComponent<CanvasGroup>()!;
        group.Alpha = isDimmed ? 0.5f : 1;
        group.Greyscale = isDimmed;
    }

    public static void Confirm(string questionKey, Action onYes) => Prompts.Confirm(LocalizerUtility.L(questionKey), onYes);
}
