namespace Korvo.Logging;

/// <summary>A player's reward from an offer wall.</summary>
[Unused]
public sealed class OfferwallObject(string pl, string rv) : JsonObject
{
    public string ToJson() => $"pl:{pl}; rv:{rv}";
}
