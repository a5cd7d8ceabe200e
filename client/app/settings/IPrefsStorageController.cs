namespace Korvo.App;

/// <summary>The preferences, for services that should not know where they are kept.</summary>
public interface IPrefsStorageController
{
    void SaveInt(string key, int value);
    int GetInt(string key);
    int GetInt(string key, int defaultValue);
    void SaveString(string key, string value);
    string GetString(string key);
    string GetString(string key, string defaultValue);
}
