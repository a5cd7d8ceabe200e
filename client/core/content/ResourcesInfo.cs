namespace Korvo.Core.Content;

using Korvo.Engine;

/// <summary>Finds the priority of an address, from its labels in the catalogue.</summary>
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

    /// <summary>The priority of an address; the highest one if it has several.</summary>
    [Unused]
    public ResourcePriority GetResourcePriority(string resourceName)
    {
        if (!_isInit)
        {
            foreach (var priority in HighestFirst)
            foreach (var location in ContentSystem.GetLocations(priority.ToString()))
                _allPrioritiesResources.Add(new(location.Address, priority));
            _isInit = true;
        }
        return _allPrioritiesResources.Find(r => r.Name == resourceName)?.Priority ?? ResourcePriority.Unknown;
    }
}
