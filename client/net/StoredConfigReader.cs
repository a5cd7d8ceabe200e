namespace Korvo.Net;

using Korvo.Const;
using Korvo.Engine;
using Korvo.Protocol;

/// <summary>Reads the stored configuration while the client waits for the server to confirm it.</summary>
public sealed class StoredConfigReader
{
    DynamicConfig _config;

    public void ReadAhead()
    {
        if (Prefs.HasKey(PlayerPrefsConst.CONFIG_HASH_KEY))
            AsyncServices.Worker.Enqueue(
                () => _config = Json.Read<DynamicConfig>(ConfigClientLogic.LoadConfigFromPersistantData()),
                (_, _) => { } // Ignores errors: the file is read again later, which reports them.
            );
    }

    /// <summary>Returns the configuration. The second call returns null. Call this only on the worker thread.</summary>
    public DynamicConfig TakeConfig()
    {
        var config = _config;
        _config = null;
        return config;
    }
}
