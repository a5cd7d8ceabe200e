/*
 * Keeps the current value of an entry and the handlers to call about it. Setting Data notifies
 * nobody by itself, so CacheDataController sets it first and then calls InvokeUpdate.
 */
namespace Korvo.UI;

using Korvo.Core.DataProvider;
using Korvo.Engine;

/// <summary>One entry of the UI cache, usually something that the player has selected.</summary>
public sealed class DataCache(string name) : IDisposable
{
    readonly List<Action<string, object>> _onUpdate = [];

    [IsKey]
    public string Name { get; private set; } = name;
    public object Data;

    public event Action<string, object> OnUpdate
    {
        add => _onUpdate.Add(value);
        remove
        {
            // Removes one registration per call, so a handler added twice needs two removals.
            int last = _onUpdate.LastIndexOf(value);
            if (last >= 0)
                _onUpdate.RemoveAt(last);
        }
    }

    public void InvokeUpdate()
    {
        if (_onUpdate.Count == 0)
            return;
        // Loops over a copy, because a handler may subscribe or unsubscribe here, and changing a
        // list during foreach throws.
        var handlers = ListPool<Action<string, object>>.Rent();
        handlers.AddRange(_onUpdate);
        foreach (var handler in handlers)
            try
            {
                handler(Name, Data);
            }
            catch (Exception e)
            {
                Faults.Report(e, $"A handler of the cache entry \"{Name}\" failed");
            }
        ListPool<Action<string, object>>.Return(handlers);
    }

    public void Dispose()
    {
        Name = null;
        Data = null;
        _onUpdate.Clear();
    }
}
