/*
 * Loads a JSON text asset, parses it and stores the list before the task completes. A failed load
 * and unreadable text both end the task with an error, and the text asset is released on both
 * paths.
 */
namespace Korvo.Tasks;

using Korvo.Core;
using Korvo.Core.Content;
using Korvo.Engine;
using Korvo.Protocol;
using Korvo.UI;

/// <summary>Loads the table with which lists select a template for each type of data.</summary>
public sealed class LoadTemplateCollectionTypes(
    GameMessenger gameMessenger,
    SpecialReactiveProperty<List<TypeEntry>> holder
) : BaseTask(gameMessenger)
{
    const string JSON_KEY = "PrefabCollectionTypes";

    public override void Start()
    {
        base.Start();
        ResourceManager.Instance.Load<TextAsset>(JSON_KEY).OnLoadComplete += task =>
        {
            if (task.Handle.Result is { } text && Json.ReadOrNull<List<TypeEntry>>(text.Text) is { } types)
            {
                holder.Value = types;
                TaskComplete();
            }
            else
            {
                // If the load gave no exception but the text cannot be parsed, the message names
                // the key.
                TaskError(task.Handle.Exception?.Message ?? $"{JSON_KEY} cannot be read.");
            }
            // Comes last, because the branches above still read the handle.
            task.Release();
        };
    }
}
