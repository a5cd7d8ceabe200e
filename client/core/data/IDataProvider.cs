namespace Korvo.Core.DataProvider;

/// <summary>Reads game data by paths such as "Player.AccountInfo.Level", which start with a source's name.</summary>
public interface IDataProvider
{
    [Unused]
    T GetData<T>(string dataPath);
    object GetData(string dataPath);

    [Unused]
    T GetDataFromSource<T>(object source, string dataPath);
    object GetDataFromSource(object source, string dataPath);

    /// <summary>Whether the path contains an unknown member. A member that is currently null is valid.</summary>
    bool IsInvalidPath(string dataPath);

    /// <summary>Describes which step of a path fails and why. Returns null if the path leads to a value.</summary>
    string DescribeProblem(string dataPath);
    void AddSource(IDataProviderSource source);
    void RemoveSource(string sourceName);
}
