namespace Hubbub.Game.Session;

/// <summary>What both kinds of popups do with their tab panels. Places without a panel are skipped.</summary>
internal static class PopupTabs
{
    public static void Refresh(UIPanel_New?[] tabs)
    {
        foreach (var tab in tabs)
            if (tab.IsAlive())
                tab.Refresh();
    }

    public static void Initialize(UIPanel_New?[] tabs, GameObject owner)
    {
        foreach (var tab in tabs)
            if (tab.IsAlive())
                tab.Initialize(owner);
    }

    /// <summary>Shows the tab at that place and hides the others; -1 hides all.</summary>
    public static void ShowOnly(UIPanel_New?[] tabs, int index)
    {
        for (var i = 0; i < tabs.Length; i++)
            if (tabs[i] is { IsAlive: true } tab)
            {
                if (i == index)
                    tab.Show();
                else
                    tab.Hide();
            }
    }

    public static UIPanel_New? At(UIPanel_New?[] tabs, int index) => index >= 0 && index < tabs.Length ? tabs[index] : null;
}
