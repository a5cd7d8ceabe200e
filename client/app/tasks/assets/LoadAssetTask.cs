/*
 * Makes one load per start, with the type, property and address that the subclass supplies. The
 * load callback either fails the task or stores the asset, calls Loaded and completes.
 */
namespace Korvo.Tasks;

using Korvo.Core;
using Korvo.Core.Content;

/// <summary>Loads a configuration asset, and stores it in the property from which the client reads it.</summary>
public abstract class LoadAssetTask<T>(GameMessenger gameMessenger, SpecialReactiveProperty<T> holder, string address)
    : BaseTask(gameMessenger)
    where T : class
{
    public override void Start()
    {
        base.Start();
        // The callback can run after Start has returned, so it needs its own guard.
        ResourceManager.Instance.Load<T>(address).OnLoadComplete += task =>
            RunGuarded(() =>
            {
                if (task.Handle.Result is not { } asset)
                {
                    TaskError(task.Handle.Exception?.Message ?? $"{address} is empty.");
                    return;
                }
                // Stored before TaskComplete, because the next task starts within that call.
                holder.Value = asset;
                Loaded(asset);
                TaskComplete();
            });
    }

    /// <summary>
    /// An exception here fails the task, although the property already has the asset.
    /// </summary>
    protected virtual void Loaded(T asset) { }
}
