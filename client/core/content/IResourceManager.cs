namespace Korvo.Core.Content;

using Korvo.Engine;

/// <summary>
/// The client's way to its content. Every request starts at once and returns a task, which ends in a later frame;
/// the references of tables and templates are as good as addresses.
/// </summary>
public interface IResourceManager
{
    IResourceManagerDownloader Downloader { get; }

    /// <summary>Releases everything that was loaded or instantiated since the last time.</summary>
    void UnloadAll();

    /// <summary>
    /// Objects that went with their window or scene were never given back, and would keep all of that in memory.
    /// </summary>
    void ForgetWhatIsGone();

    ResourceTask<T> Load<T>(ContentReference reference)
        where T : class;
    ResourceTask<T> Load<T>(string address)
        where T : class;
    ResourceTask<SceneObject> Instantiate(ContentReference reference, InstantiationParameters parameters);
    ResourceTask<SceneObject> Instantiate(string address, InstantiationParameters parameters);

    [Unused]
    ResourceTask<SceneLoad> LoadScene(ContentReference reference, SceneLoadMode mode, bool activateOnLoad);
    ResourceTask<SceneLoad> LoadScene(string address, SceneLoadMode mode, bool activateOnLoad);

    /// <summary>Downloads what an address or a label needs. The task releases itself when it has ended.</summary>
    ResourceTask Download(string name);

    /// <summary>Null for an empty list.</summary>
    ResourceTask Download(IReadOnlyList<string> names);

    /// <summary>Tells how much would have to be downloaded.</summary>
    ResourceTask GetSize(string name);

    /// <summary>Null for an empty list.</summary>
    [Unused]
    ResourceTask GetSize(IReadOnlyList<string> names);

    /// <summary>Writes every address that was asked for since the program started, one a line.</summary>
    [Unused]
    void SaveLoadedKeys(string path);
}
