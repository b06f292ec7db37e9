using Hubbub.Game.Core;

namespace Hubbub.Game.Inventory;

/// <summary>One of the bag's main tabs: the items of its kinds in smaller tabs.</summary>
public abstract partial class Panel_Inventory : UIPanel_New;
