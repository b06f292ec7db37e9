/*
 * Supplies the values SeasonMissions draws with: numbered missions, and a final reward that stays
 * covered at nine claimed missions and can open at ten.
 */
namespace Hubbub.Game.Shop;

/// <summary>The Christmas missions.</summary>
public sealed class Tab_Event_Christmas : SeasonMissions
{
    protected override ResourceAchievement.Type MissionType => ResourceAchievement.Type.CHRISTMAS_EVENT;
    protected override ResourceAchievement.Type FinalType => ResourceAchievement.Type.CHRISTMAS_COMPLETE;
    protected override int FinalID => ChristmasFinalID;
    protected override int ClaimsForFinal => 10;
    protected override bool IsNumbered => true;
}
