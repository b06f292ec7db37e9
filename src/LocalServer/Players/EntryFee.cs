namespace Hubbub.LocalServer.Players;

/// <summary>
/// What a match costs: a ticket for the hard statue game, stamina for a PvE stage. Who enters must have it; it is taken when the match begins.
/// Stamina comes back by itself.
/// </summary>
internal static class EntryFee
{
    public const uint SecondsPerStamina = 180;

    private static readonly Refusal NoTicket = new(StatusCode.FAILED, "Server_Admission_NoTicket");
    private static readonly Refusal NoStamina = new(StatusCode.FAILED, "Server_Admission_NoStamina");

    public static int MaxStamina => (int)Tuning.Get("Stamina_Max", 1);

    public static Refusal? Check(Player player, int mode) =>
        FeeOf(mode) is { } fee && !player.Bag.Exists(item => item.dataID == fee.DataID && item.count >= fee.Count) ? fee.Refusal : null;

    public static void Charge(Player player, int mode)
    {
        if (FeeOf(mode) is { } fee)
            player.Use(fee.DataID, fee.Count);
    }

    /// <summary>
    /// Adds the stamina that is due. The item's <c>untilAt</c> tells the client when the next point comes; 0 while it is full.
    /// </summary>
    public static void Refill(Player player, double now)
    {
        if (player.Bag.Find(static item => item.dataID == ItemIDs.STAMINA) is not { } stamina)
            return;
        var due = stamina.untilAt;
        if (stamina.count < MaxStamina && due == 0)
            due = (uint)now + SecondsPerStamina;
        for (; stamina.count < MaxStamina && due <= now; due += SecondsPerStamina)
            stamina.count++;
        if (stamina.count >= MaxStamina)
            due = 0;
        if (due == stamina.untilAt)
            return;
        stamina.untilAt = due;
        player.Changed(stamina);
    }

    private static Fee? FeeOf(int mode) =>
        mode switch
        {
            RoomMode.SQUIDGAME_HARD => new Fee(ItemIDs.SQUID_GAME_HARD_TICKET, 1, NoTicket),
            _ when RoomMode.isPVEMode(mode) => new Fee(ItemIDs.STAMINA, (int)Tuning.Get("PVE_Use_StaminaQuantity", 0), NoStamina),
            _ => null,
        };

    private sealed record Fee(int DataID, int Count, Refusal Refusal);
}
