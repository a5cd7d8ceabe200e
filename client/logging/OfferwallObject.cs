namespace Korvo.Logging;

/// <summary>What a player earned on an offer wall.</summary>
[Unused]
public sealed class OfferwallObject(string pl, string rv) : JsonObject
{
    public string ToJson() => $"pl:{pl}; rv:{rv}";
}
