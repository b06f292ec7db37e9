using Hubbub.Engine.Services;

namespace Hubbub.Game.Session;

/// <summary>Web pages whose addresses an operator puts into the string table. A link without an address is not offered.</summary>
public static class Links
{
    /// <param name="key">The text that holds the address.</param>
    public static bool Has(string key) => WebAddress.TryParse(LocalizerUtility.L(key), out _);

    /// <inheritdoc cref="Has"/>
    public static void Open(string key) => Device.Browse(LocalizerUtility.L(key));
}
