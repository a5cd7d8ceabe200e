namespace Korvo.Settings.Models;

using Korvo.Settings.Content;

/// <summary>Parts that can replace each other while one is not downloaded yet.</summary>
public sealed class PrefabGroupData : ISearchable, IShowable
{
    public string GroupName;
    public List<PrefabData> Prefabs = [];

    [Unused]
    public string[] ReturnStringArray() => [GroupName];

    [Unused]
    public string[] ReturnPropertyNames() => ["GroupName", "Prefabs"];
}
