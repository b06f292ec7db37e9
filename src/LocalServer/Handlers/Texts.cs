/*
 * Holds the texts that handlers share, and refusals that pair a status for the client with a
 * reason for the player. Handlers pass a Refusal along, often with null for success, and WriteTo
 * puts it into the answer in the player's language.
 */
using network;

namespace Hubbub.LocalServer.Handlers;

/// <summary>Texts that several handlers use.</summary>
internal static class Texts
{
    /// <summary>
    /// The words are chosen by In at each use, so one instance serves players of different
    /// languages.
    /// </summary>
    public static readonly Text SignInFirst = new("Server_SignInFirst");
    public static readonly Text HasName = new("Server_HasName");
    public static readonly Text NoName = new("Server_NoName");
    public static readonly Text NameTooLong = new("Server_NameTooLong");
    public static readonly Text NotReady = new("Server_NotReady");
    public static readonly Text BagFull = new("Server_BagFull");
    public static readonly Text NotNeeded = new("Server_NotNeeded");
    public static readonly Text OnlyFromBag = new("Server_OnlyFromBag");
    public static readonly Text Bottom = new("Server_Bottom");
    public static readonly Text NameTaken = new("Server_NameTaken");
    public static readonly Text NotYours = new("Server_NotYours");
    public static readonly Text NoGold = new("Server_NoGold");
    public static readonly Text NoSouls = new("Server_NoSouls");
}

/// <summary>Why a request comes to nothing, for the client and for the player.</summary>
internal sealed record Refusal(int Status, Text Reason)
{
    public static readonly Refusal NotYours = new(StatusCode.NOT_FOUND_ITEM, Texts.NotYours);
    public static readonly Refusal NoGold = new(StatusCode.NOT_ENOUGH_GAME_MONEY, Texts.NoGold);
    public static readonly Refusal NoSouls = new(StatusCode.NOT_ENOUGH_CASH_MONEY, Texts.NoSouls);
    /// <summary>
    /// FAILED stands for several reasons, so here only the text tells the player which one it is.
    /// </summary>
    public static readonly Refusal NoName = new(StatusCode.FAILED, Texts.NoName);
    public static readonly Refusal NameTooLong = new(StatusCode.NAME_TOO_LONG, Texts.NameTooLong);
    public static readonly Refusal NameTaken = new(StatusCode.ALREADY_EXIST_NAME, Texts.NameTaken);
    public static readonly Refusal TextTooLong = new(StatusCode.BAD_REQUEST, "Server_TextTooLong");
    public static readonly Refusal Nobody = new(StatusCode.NOT_FOUND_USER, "Server_Nobody");

    /// <summary>
    /// For a reason that only one refusal gives: it takes the key directly and needs no entry in
    /// Texts.
    /// </summary>
    public Refusal(int status, string textKey)
        : this(status, new Text(textKey)) { }

    /// <summary>Says it in the answer to the request.</summary>
    public T WriteTo<T>(T answer, Player player)
        where T : IReply
    {
        (answer.status, answer.message) = (Status, Reason.In(player.Language));
        // Hands back the same object, so an answer can be created, filled and sent in one
        // expression.
        return answer;
    }
}
