namespace Korvo.Logging;

/// <summary>
/// What the named events of <see cref="LogExtension"/> hang on, so that a caller writes
/// VantorLog.PrecreatedLogs.SendTierUp().
/// </summary>
public sealed class PrecreatedLogs;
