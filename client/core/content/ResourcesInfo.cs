namespace Korvo.Core.Content;

using Korvo.Engine;

/// <summary>Knows the priority of every address, from the labels in the catalogue.</summary>
public sealed class ResourcesInfo
{
    public sealed record Resource(string Name, ResourcePriority Priority);

    static readonly ResourcePriority[] HighestFirst =
    [
        ResourcePriority.Priority_High,
        ResourcePriority.Priority_Medium,
        ResourcePriority.Priority_Low,
    ];

    readonly List<Resource> _allPrioritiesResources = [];

    [Unused]
    bool _isInit;

    /// <summary>The highest one, if an address has several.</summary>
    [Unused]
    public ResourcePriority GetResourcePriority(string resourceName)
    {
        if (!_isInit)
        {
            foreach (var priority in HighestFirst)
            foreach (var location in ContentSystem.Locate(priority.ToString()))
                _allPrioritiesResources.Add(new(location.PrimaryKey, priority));
            _isInit = true;
        }
        return _allPrioritiesResources.Find(r => r.Name == resourceName)?.Priority ?? ResourcePriority.Unknown;
    }
}
