namespace Korvo.Core.Content;

using Korvo.Engine;

/// <summary>
/// Loads the game's content. All requests start immediately, and their tasks complete in a later frame. A request can
/// use an address or a content reference.
/// </summary>
public interface IResourceManager
{
    IResourceManagerDownloader Downloader { get; }

    /// <summary>Releases everything that was loaded since the last call.</summary>
    void UnloadAll();

    /// <summary>Releases the content of objects that were destroyed with their window or scene.</summary>
    void ReleaseUnusedContent();

    ResourceTask<T> Load<T>(ContentReference reference)
        where T : class;
    ResourceTask<T> Load<T>(string address)
        where T : class;
    ResourceTask<SceneObject> Instantiate(ContentReference reference, InstantiationParameters parameters);
    ResourceTask<SceneObject> Instantiate(string address, InstantiationParameters parameters);

    [Unused]
    ResourceTask<SceneLoad> LoadScene(ContentReference reference, SceneLoadMode mode, bool activateOnLoad);
    ResourceTask<SceneLoad> LoadScene(string address, SceneLoadMode mode, bool activateOnLoad);

    /// <summary>Downloads the packs for an address or a label. The task is released automatically at the end.</summary>
    ResourceTask Download(string name);

    /// <summary>Downloads the packs for several labels. Returns null for an empty list.</summary>
    ResourceTask Download(IReadOnlyList<string> names);

    /// <summary>Calculates the size of the download that an address or a label needs.</summary>
    ResourceTask GetSize(string name);

    /// <summary>Calculates the size of the download for several labels. Returns null for an empty list.</summary>
    [Unused]
    ResourceTask GetSize(IReadOnlyList<string> names);

    /// <summary>Writes all addresses that were requested since the start of the program, one per line.</summary>
    [Unused]
    void SaveLoadedKeys(string path);
}
