/*
 * Runs the player's workbench. Start takes the materials and writes the recipe and its finishing
 * time into a free slot counter; Take reads that slot, empties it and hands over the result. A
 * slot is free when param1 is 0.
 */
using network;

namespace Hubbub.LocalServer.Handlers;

/// <summary>Making things. Each place of the workbench is an item of the bag that says what is made there, and until when.</summary>
internal static class Crafting
{
    public const int Slots = 3;

    private static readonly Refusal NoRoom = new(StatusCode.CANNOT_DO_NOW, "Server_Crafting_NoRoom");
    private static readonly Refusal NoMaterials = new(StatusCode.NOT_ENOUGH_ITEM, "Server_Crafting_NoMaterials");
    private static readonly Refusal AlreadyOwned = new(StatusCode.CANNOT_DO_NOW, "Server_Crafting_AlreadyOwned");
    private static readonly Refusal NotDone = new(StatusCode.CANNOT_DO_NOW, "Server_Crafting_NotDone");

    public static void AddTo(Router router)
    {
        router.On<StartCraft, StartCraft.Result>(ServerKind.World, static (session, request) =>
            Start(session.Player, request.itemID, session.Server.Now)
        );
        router.On<GetCraftReward>(ServerKind.World, (session, request) =>
        {
            var result = new GetCraftReward.Result();
            session.Reply(result, Take(session, request, result.addItems));
        });
    }

    private static Refusal? Start(Player player, int recipeID, double now)
    {
        if (Recipe.Find(recipeID) is not { } recipe)
            return Upgrades.NotPossible;
        if (Delivery.IsOfNoUse(player, recipe.Result))
            return AlreadyOwned;
        // Takes the lowest free place, or null when all three are in use.
        var free = Enumerable.Range(ItemIDs.CRAFT_SLOT_1, Slots).Select(player.Counter).FirstOrDefault(static slot => slot.param1 == 0);
        if (free == null)
            return NoRoom;
        // Comes after the other checks because it uses the materials up; a refusal before it costs
        // nothing.
        if (!player.UseAll(recipe.Materials.Select(static material => (material.ID, material.Count))))
            return NoMaterials;
        (free.param1, free.untilAt) = (recipeID, (uint)(now + recipe.Seconds));
        player.Changed(free);
        return null;
    }

    private static Refusal? Take(Session session, GetCraftReward request, List<TItem> made)
    {
        var player = session.Player;
        if (request.slot is < 0 or >= Slots)
            return Upgrades.NotPossible;
        var slot = player.Counter(ItemIDs.CRAFT_SLOT_1 + request.slot);
        if (Recipe.Find(slot.param1) is not { } recipe)
            return Upgrades.NotPossible;
        // Seconds still to go; zero or less means that the thing is done.
        var left = slot.untilAt - session.Server.Now;
        if (left > 0 && !request.buyNow)
            return NotDone;
        // Only the remaining time is paid for, so buyNow costs nothing once the thing is finished.
        // A refused payment leaves the slot as it was.
        if (left > 0 && !player.Pay(CurrencyType.RED_SOUL, recipe.PriceOf(left)))
            return Refusal.NoSouls;
        (slot.param1, slot.untilAt) = (0, 0);
        // The slot is emptied before the result is handed out, so the same work cannot be
        // collected twice.
        player.Changed(slot);
        made.AddRange(Delivery.Hand(session, recipe.Result));
        Achievements.Count(player, AchievementAction.CRAFT);
        return null;
    }
}
