using Hubbub.Engine.Services;

namespace Hubbub.Game.Core;

/// <summary>Web pages, most with addresses that an operator puts into the string table. A link without an address is not offered.</summary>
public static class Links
{
    /// <param name="key">The text that holds the address.</param>
    public static bool Has(string key) => WebAddress.TryParse(LocalizerUtility.L(key), out _);

    /// <inheritdoc cref="Has"/>
    public static void Open(string key) => Browse(LocalizerUtility.L(key));

    /// <summary>Opens a web address and nothing else. Where no browser opens, the player is given the address.</summary>
    public static void Browse(string address)
    {
        if (address != "" && !Device.Browse(address) && WebAddress.TryParse(address, out var page))
            GameFront.Current?.ShowAlert(LocalizerUtility.L("AlertNoBrowser", page.AbsoluteUri));
    }

    /// <summary>Where no mail program opens, the player is given the address.</summary>
    public static void WriteMail(string to, string subject, string text)
    {
        if (!Device.WriteMail(to, subject, text))
            GameFront.Current?.ShowAlert(LocalizerUtility.L("AlertNoMailProgram", to));
    }
}
