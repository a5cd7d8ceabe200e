namespace Korvo.Core.DataProvider;

/// <summary>
/// Reads game data by text paths such as "Player.AccountInfo.Level", whose first part names a source.
/// </summary>
public interface IDataProvider
{
    [Unused]
    T GetData<T>(string dataPath);
    object GetData(string dataPath);

    [Unused]
    T GetDataFromSource<T>(object source, string dataPath);
    object GetDataFromSource(object source, string dataPath);

    /// <summary>
    /// True if the path names a member that there is not: a value that is only not there yet is no mistake.
    /// </summary>
    bool IsWrong(string dataPath);

    /// <summary>Says which step of a path fails and why; null for a path that leads to a value.</summary>
    string Explain(string dataPath);
    void AddSource(IDataProviderSource source);
    void RemoveSource(string sourceName);
}
