namespace Korvo.Tasks;

using Korvo.Extensions;

/// <summary>
/// Lets progress bars find the operations in progress. The newest one of each type and subtype is used.
/// </summary>
public sealed class ProgressProvider
{
    readonly Dictionary<ProgressType, List<IProgress>> _progresses = [];

    public void Register(ProgressType type, IProgress progress)
    {
        var sources = _progresses.GetOrAdd(type);
        sources.Add(progress);
    }

    public void Unregister(ProgressType type, IProgress progress) =>
        _progresses.GetValueOrDefault(type)?.Remove(progress);

    /// <summary>Removes the newest operation with this subtype.</summary>
    public void Unregister(ProgressType type, string subtype)
    {
        int index = FindNewest(type, subtype);
        if (index >= 0)
            _progresses[type].RemoveAt(index);
    }

    public void UnregisterAllByType(ProgressType type) => _progresses.GetValueOrDefault(type)?.Clear();

    /// <summary>The progress from 0 to 1, or null if there is no such operation.</summary>
    public float? GetProgress(ProgressType type, string subtype)
    {
        int index = FindNewest(type, subtype);
        return index >= 0 ? _progresses[type][index].Progress : null;
    }

    /// <summary>Finds the newest operation. Called every frame, so it must not allocate memory.</summary>
    int FindNewest(ProgressType type, string subtype)
    {
        int index = _progresses.TryGetValue(type, out var sources) ? sources.Count - 1 : -1;
        while (index >= 0 && sources[index].Subtype != subtype)
            index--;
        return index;
    }
}
