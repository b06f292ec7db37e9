/*
 * Supplies the values that the inherited SeasonMissions logic runs on for Halloween: two
 * achievement types, the ID of the final, 5 claims for it and no numbering.
 */
namespace Hubbub.Game.Shop;

/// <summary>The Halloween missions.</summary>
public sealed class Tab_Event_Halloween : SeasonMissions
{
    protected override ResourceAchievement.Type MissionType => ResourceAchievement.Type.HALLOWEEN;
    protected override ResourceAchievement.Type FinalType => ResourceAchievement.Type.HALLOWEEN_EVENT_COMPLETE;
    protected override int FinalID => HalloweenFinalID;
    protected override int ClaimsForFinal => 5;
    protected override bool IsNumbered => false;
}
