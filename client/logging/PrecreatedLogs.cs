namespace Korvo.Logging;

/// <summary>An empty type that <see cref="LogExtension"/> extends with a method for each analytics event.</summary>
public sealed class PrecreatedLogs;
