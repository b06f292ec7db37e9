namespace System.Runtime.CompilerServices;

/// <summary>Records need this type, which the platform of compiler extensions lacks.</summary>
internal static class IsExternalInit;
