namespace Korvo.App;

/// <summary>Access to the preferences, independent of their storage.</summary>
public interface IPrefsStorageController
{
    void SaveInt(string key, int value);
    int GetInt(string key);
    int GetInt(string key, int defaultValue);
    void SaveString(string key, string value);
    string GetString(string key);
    string GetString(string key, string defaultValue);
}
