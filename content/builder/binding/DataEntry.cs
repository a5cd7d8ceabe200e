namespace Korvo.ContentBuilder.Binding;

/// <summary>An entry of the binding asset: a data name, its path and, for a list, the bindings of its items.</summary>
sealed record DataEntry(string Name, string Path, string CacheName = "")
{
    public List<DataEntry> SubData { get; } = [];

    /// <summary>The file and line of the template that uses the data.</summary>
    [Newtonsoft.Json.JsonIgnore]
    public string Location { get; init; }
}
