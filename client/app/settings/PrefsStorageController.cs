/*
 * Passes reads straight to the engine's preferences, and follows each Set with a Flush. Saving ten
 * values in a row therefore flushes ten times, which matters to callers that save often or in
 * loops.
 */
namespace Korvo.App;

using Korvo.Engine;

/// <summary>Stores values in the engine's preferences, and writes each change to disk immediately.</summary>
public sealed class PrefsStorageController : IPrefsStorageController
{
    public void SaveInt(string key, int value)
    {
        Prefs.Set(key, value);
        Prefs.Flush();
    }

    public int GetInt(string key) => Prefs.GetInt(key);

    public int GetInt(string key, int defaultValue) => Prefs.GetInt(key, defaultValue);

    public void SaveString(string key, string value)
    {
        Prefs.Set(key, value);
        Prefs.Flush();
    }

    public string GetString(string key) => Prefs.GetString(key);

    public string GetString(string key, string defaultValue) => Prefs.GetString(key, defaultValue);
}
