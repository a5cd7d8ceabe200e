namespace Korvo.Tools;

/// <summary>
/// Compares the client's objects with new records from the server, and calls the action to add, update or remove each
/// object. The actions must change the collection of objects themselves. The records are enumerated several times.
/// </summary>
/// <typeparam name="T1">The server's records, which are the source.</typeparam>
/// <typeparam name="T2">The client's objects, which are the destination.</typeparam>
public sealed class CollectionSynchronizer<T1, T2>
    where T1 : class
    where T2 : class
{
    /// <summary>Whether the record belongs to the object.</summary>
    public Func<T1, T2, bool> CompareFunc { get; set; }
    public Action<T2> RemoveAction { get; set; }
    public Action<T1> AddAction { get; set; }
    public Action<T1, T2> UpdateAction { get; set; }

    /// <summary>Synchronizes the objects: calls the actions first to remove, and then to add and update.</summary>
    public void Synchronizer(IEnumerable<T1> sourceItems, IEnumerable<T2> destinationItems)
    {
        RemoveItems(sourceItems, destinationItems);
        AddOrUpdateItems(sourceItems, destinationItems);
    }

    public void RemoveItems(IEnumerable<T1> sourceCollection, IEnumerable<T2> destinationCollection)
    {
        foreach (var known in destinationCollection.ToArray())
            if (!sourceCollection.Any(record => CompareFunc(record, known)))
                RemoveAction(known);
    }

    public void AddOrUpdateItems(IEnumerable<T1> sourceCollection, IEnumerable<T2> destinationCollection)
    {
        var knownObjects = destinationCollection.ToArray();
        foreach (var record in sourceCollection)
        {
            var match = Array.Find(knownObjects, known => CompareFunc(record, known));
            if (match == null)
                AddAction(record);
            else
                UpdateAction(record, match);
        }
    }
}
