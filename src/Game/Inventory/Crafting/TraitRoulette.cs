using Hubbub.Engine.Rendering;

namespace Hubbub.Game.Inventory;

/// <summary>The rules of the roulette board, which a panel and a popup both show. The server picks the trait; the hops are only a show.</summary>
internal static class TraitRoulette
{
    private const float StartDelay = 0.1f;
    private const int MostSpins = 110;
    private const int Hops = 40;
    private const float FirstHop = 0.03f;
    private const float SlowerEachHop = 0.005f;

    /// <summary>The trait of each cell. The grade rises along the board.</summary>
    private static readonly (int Index, int Grade)[] Board =
    [
        (0, 0),
        (1, 0),
        (2, 0),
        (3, 1),
        (4, 1),
        (5, 1),
        (6, 1),
        (8, 2),
        (9, 2),
        (7, 3),
    ];

    /// <summary>In gold; none when no spin is left.</summary>
    public static int? NextPrice
    {
        get
        {
            var spins = Math.Max(0, Workbench.Find(ItemIDs.PVE_TRAITS_COUNT)?.count ?? 0);
            var prices = ResourcePVEPlayerData.Get()?.playerTraitGolds.gold ?? [];
            return spins < Math.Min(MostSpins, prices.Count) ? prices[spins] : null;
        }
    }

    public static string TextOf(int? price) => price is { } gold ? Utility.ToMoneyNum((long)gold) : "MAX";

    /// <param name="sprites">By trait index.</param>
    public static void SetUp(Popup_TraitsUpgrade_Cell[] cells, List<Sprite> sprites)
    {
        foreach (var (cell, trait) in cells.Zip(Board))
            cell.SetInit(trait.Index, trait.Grade, sprites.GetSafe(trait.Index));
    }

    /// <param name="onWon">Gets the index of the trait.</param>
    /// <param name="onFailed">After a refusal, a result that is not on the board, or no reply.</param>
    public static void Spin(Action<int> onWon, Action onFailed)
    {
        WorldClient.Get().Ask<SetPveTrait.Result>(new SetPveTrait { trait = 1 }, withLoading: true, judge: Judge.None, onReply: Handle);

        void Handle(SetPveTrait.Result? result)
        {
            if (result is { status: < 0 })
                GameManager.Get().SpawnPopup_Alert(Popup_Alert.Type.OK, LocalizerUtility.L($"{result.status}"));
            if (result is { status: >= 0, traitresult: >= ItemIDs.PVE_ATTACKUP and <= ItemIDs.PVE_GETGOLD })
                onWon(result.traitresult - ItemIDs.PVE_ATTACKUP);
            else
                onFailed();
            if (result != null)
                GameManager.Get().DispatchEvent(GameEventType.TRY_LOGIN_EDGE);
        }
    }

    /// <summary>Shows a spin: the marker hops over the open cells, slower and slower, and ends on that of the trait.</summary>
    /// <param name="select">The index of the trait.</param>
    public static IEnumerator<Wait?> Show(
        GameObject marker,
        Popup_TraitsUpgrade_Cell[] cells,
        int select,
        Action ended,
        Action? begun = null
    )
    {
        yield return Wait.Seconds(StartDelay);
        begun?.Invoke();
        var open = cells.Count(static cell => cell.ActiveCheck());
        for (var hop = 0; hop < Hops; hop++)
        {
            Place(marker, cells[Host.Current.Random.Next(open)]);
            GameManager.Get().PlayFX("SFX_UI_Trait_Roulette");
            yield return Wait.Seconds(FirstHop + SlowerEachHop * hop);
        }
        Place(marker, cells.First(cell => cell.index == select));
        GameManager.Get().PlayFX("SFX_UI_Upgrade");
        ended();
    }

    /// <summary>The board was hidden. The spin is done on the server, and the board shows its result.</summary>
    public static void End(ref Routine? show, GameObject marker, Popup_TraitsUpgrade_Cell[] cells)
    {
        show?.Stop();
        show = null;
        Place(marker, cells[0]);
    }

    private static void Place(GameObject marker, Popup_TraitsUpgrade_Cell cell)
    {
        if (marker.Transform.Parent != cell.Transform)
            marker.Transform.SetParent(cell.Transform, keepWorldPlacement: false);
    }
}
