using Hubbub.Game.Core;
using network;

namespace Hubbub.Game.Inventory;

/// <summary>One way to make an item better: a tab of <see cref="Popup_Inventory_Management"/>.</summary>
public abstract class UpgradePanel : UIPanel_New
{
    /// <summary>The text that explains it.</summary>
    public abstract string DescKey { get; }

    /// <summary>Whether such items have this tab at all.</summary>
    public abstract bool Suits(ResourceItem row);

    /// <summary>Shows the item. Called again whenever it has changed.</summary>
    public abstract void Initialize(TItem data);
}
