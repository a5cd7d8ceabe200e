namespace Korvo.UI;

using Newtonsoft.Json;

/// <summary>The declared class of one entry of the UI cache.</summary>
public sealed class ContextCacheElementData
{
    public string CacheName;

    /// <summary>The full name of a class, or "Unknown".</summary>
    public string Type;

    [JsonIgnore]
    public Type TypeInstance;
}
