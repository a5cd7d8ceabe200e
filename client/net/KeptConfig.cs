namespace Korvo.Net;

using Korvo.Const;
using Korvo.Engine;
using Korvo.Protocol;

/// <summary>
/// Reads the configuration that the device has kept before the server says that it still holds: that takes as long as
/// the server's answer, and the worker has nothing else to do.
/// </summary>
public sealed class KeptConfig
{
    DynamicConfig _config;

    public void ReadAhead()
    {
        if (Prefs.Has(PlayerPrefsConst.CONFIG_HASH_KEY))
            Lanes.Worker.Run(
                () => _config = Json.Read<DynamicConfig>(ConfigClientLogic.LoadConfigFromPersistantData()),
                (_, _) => { } // what cannot be read is read again, and told, when it is needed
            );
    }

    /// <summary>What was read ahead, once; or null. For jobs of the worker, which follow one another.</summary>
    public DynamicConfig Take()
    {
        var config = _config;
        _config = null;
        return config;
    }
}
