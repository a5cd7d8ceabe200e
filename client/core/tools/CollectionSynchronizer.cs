namespace Korvo.Tools;

/// <summary>
/// Compares client objects with new data from the server, and calls the action to add, update or remove each object.
/// The actions must change the collection.
/// </summary>
public sealed class CollectionSynchronizer<T1, T2>
    where T1 : class
    where T2 : class
{
    /// <summary>Whether the data belongs to the object.</summary>
    public Func<T1, T2, bool> CompareFunc { get; set; }
    public Action<T2> RemoveAction { get; set; }
    public Action<T1> AddAction { get; set; }
    public Action<T1, T2> UpdateAction { get; set; }

    public void Synchronizer(IEnumerable<T1> sourceItems, IEnumerable<T2> destinationItems)
    {
        RemoveItems(sourceItems, destinationItems);
        AddOrUpdateItems(sourceItems, destinationItems);
    }

    public void RemoveItems(IEnumerable<T1> sourceCollection, IEnumerable<T2> destinationCollection)
    {
        foreach (var item in destinationCollection.ToArray())
            if (!sourceCollection.Any(source => CompareFunc(source, item)))
                RemoveAction(item);
    }

    public void AddOrUpdateItems(IEnumerable<T1> sourceCollection, IEnumerable<T2> destinationCollection)
    {
        var known = destinationCollection.ToArray();
        foreach (var source in sourceCollection)
        {
            var match = Array.Find(known, item => CompareFunc(source, item));
            if (match == null)
                AddAction(source);
            else
                UpdateAction(source, match);
        }
    }
}
