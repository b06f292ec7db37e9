/*
 * Supplies shop and reward popups with fixed items and amounts, so that they can be opened without
 * a real purchase or exchange. The free gold popup goes through Via, because a video service has
 * to be in place before it is shown.
 */
namespace Hubbub.Workshop;

internal sealed class ShopOpeners : Openers
{
    public ShopOpeners()
    {
        Via<Popup_Ad_FreeGolds>(preview =>
        {
            OutsideServices.RewardedAds = new EmptyVideoService();
            preview.Show<Popup_Ad_FreeGolds>();
        });
        With<Popup_Collection>(popup => popup.Initialize(64001));
        With<Popup_Frame>(popup => popup.Initialize(ResourceItem.Get(64002)!));
        With<Popup_Event_Attendance_Old>(popup => popup.Initialize(new network.ShowEventAttendance { dayContinued = 3 }));
        With<Popup_GachaInfo>(popup => popup.Initialize(ResourceItem.Get(7001)!, includeInfinite: false));
        With<Popup_BuySummerItem>(popup => popup.Initialize(ResourceItem.Get(107)!, ItemIDs.CHRISTMAS_COIN, 7, 1, showPriceList: true));
        // The amounts come twice, as finished text and as a number: "8,000" has to match the 8000
        // behind it.
        With<Popup_SoulExchange_Confirm>(popup =>
            popup.Initialize(Popup_SoulExchange_Input.TypeRedSoulToSuperSoul, ("soul", "8,000"), ("superSoul", "7.48146825"), 8000, 0)
        );
        With<Popup_SoulExchange_Input>(popup =>
            popup.Initialize(Popup_SoulExchange_Input.TypeRedSoulToSuperSoul, 1_004_000, 996.21513945m, 0.05m, 16.21513945m, 24_800)
        );
    }

    /// <summary>Offers for videos show only where there is such a service.</summary>
    private sealed class EmptyVideoService : IRewardedAds
    {
        public void Initialize(Action finished) => finished();

        /// <summary>
        /// Calls back before Load returns, with no ad and a reason, so the caller must cope with
        /// null.
        /// </summary>
        public void Load(string unitID, Action<RewardedAd?, string> finished) => finished(null, "Previews have no videos.");
    }
}
