namespace Korvo.Logging;

/// <summary>
/// The catalogue of named events: one operation for each, called on <see cref="VantorLog.PrecreatedLogs"/> by whoever
/// notices the event. Parameters keep the order in which they are written here.
/// </summary>
public static partial class LogExtension
{
    public const string SHOW = "Show";
    public const string HIDE = "Hide";
    public const string EQUIPPED = "Equipped";
    public const string UNEQUIPPED = "Unequipped";

    /// <summary>Key, value text, key, value text and so on, in the order of the parameters.</summary>
    public static string[] ConvertParameters(OrderedDictionary<string, object> parameters) =>
        [.. parameters.SelectMany(parameter => new[] { parameter.Key, Convert.ToString(parameter.Value) })];
}
