namespace Korvo.UI;

using Newtonsoft.Json;

/// <summary>Which class of things one entry of the UI cache holds.</summary>
public sealed class ContextCacheElementData
{
    public string CacheName;

    /// <summary>A class with its namespace, or "Unknown".</summary>
    public string Type;

    [JsonIgnore]
    public Type TypeInstance;
}
