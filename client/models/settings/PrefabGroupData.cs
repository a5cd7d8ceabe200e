namespace Korvo.Settings.Models;

using Korvo.Settings.Content;

/// <summary>Parts that can stand in for each other.</summary>
public sealed class PrefabGroupData : ISearchable, IShowable
{
    public string GroupName;
    public List<PrefabData> Prefabs = [];

    public string[] ReturnStringArray() => [GroupName];

    public string[] ReturnPropertyNames() => ["GroupName", "Prefabs"];
}
