namespace Korvo.Logging;

/// <summary>A line for the log collector.</summary>
public sealed class LogObject(string pid, string uid, string sid, string tp, string c, long cn, string v) : JsonObject
{
    const int MaxValueLength = 2000;

    /// <summary>
    /// The order differs from the constructor's: cn comes before tp. Only v is limited in length.
    /// </summary>
    public string ToJson() => string.Join("&&", pid, uid, sid, cn.ToString(), tp, c, Util.Truncate(v, MaxValueLength));
}
