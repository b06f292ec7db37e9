using network;

namespace Hubbub.LocalServer.Handlers;

/// <summary>Making things. Each place of the workbench is an item of the bag that says what is made there, and until when.</summary>
internal static class Crafting
{
    private const int FirstSlot = 30001,
        Slots = 3,
        RedSouls = 1;

    private static readonly Refusal NoRoom =
            new(-26, new("Every place on the bench is taken.", "작업대가 꽉 찼어요.", "作業台がいっぱいです。")),
        NoMaterials =
            new(
                -10,
                new(
                    "Something is missing. Check the drawers.",
                    "재료가 모자라요. 서랍을 살펴봐요.",
                    "材料がたりません。引き出しを見てみて。"
                )
            ),
        NotDone = new(-26, new("The glue is still wet.", "풀이 아직 안 말랐어요.", "のりがまだ乾いていません。"));

    public static void AddTo(Router router)
    {
        router.On<StartCraft>(Place.World, (session, request) =>
        {
            var refusal = Start(session.Player, request.itemID, session.Server.Now);
            session.Reply(
                new StartCraft.Result { status = refusal?.Status ?? 0, message = refusal?.Reason.In(session.Player.Language) ?? "" }
            );
        });
        router.On<GetCraftReward>(Place.World, (session, request) =>
        {
            var result = new GetCraftReward.Result();
            var refusal = Take(session, request, result.addItems);
            (result.status, result.message) = (refusal?.Status ?? 0, refusal?.Reason.In(session.Player.Language) ?? "");
            session.Reply(result);
        });
    }

    private static Refusal? Start(Player player, int recipeID, double now)
    {
        if (Recipe.Find(recipeID) is not { } recipe)
            return Upgrades.NotPossible;
        var free = Enumerable.Range(FirstSlot, Slots).Select(player.Counter).FirstOrDefault(static slot => slot.param1 == 0);
        if (free == null)
            return NoRoom;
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
        var slot = player.Counter(FirstSlot + request.slot);
        if (Recipe.Find(slot.param1) is not { } recipe)
            return Upgrades.NotPossible;
        var left = slot.untilAt - session.Server.Now;
        if (left > 0 && !request.buyNow)
            return NotDone;
        if (left > 0 && !player.Pay(RedSouls, recipe.PriceOf(left)))
            return Refusal.NoSouls;
        (slot.param1, slot.untilAt) = (0, 0);
        player.Changed(slot);
        made.AddRange(Delivery.Hand(session, recipe.Result));
        Achievements.Count(player, AchievementAction.CRAFT);
        return null;
    }
}
