namespace Hubbub.Engine.Hosting.Displays;

/// <summary>There is nothing to draw on. The message says in one sentence what is missing and what to do, ready to be shown.</summary>
public sealed class DisplayUnavailableException(string message) : Exception(message);
