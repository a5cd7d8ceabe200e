namespace Korvo.ContentBuilder.Binding;

/// <summary>One line of the binding asset: a data name, its path, and for a list how its elements are bound.</summary>
sealed record DataEntry(string Name, string Path, string CacheName = "")
{
    public List<DataEntry> SubData { get; } = [];

    /// <summary>The file and line that ask for it.</summary>
    [Newtonsoft.Json.JsonIgnore]
    public string Place { get; init; }
}
