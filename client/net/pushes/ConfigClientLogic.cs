namespace Korvo.Net;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Logging;
using Korvo.Protocol;
using Korvo.Remote;

/// <summary>Loads the configuration after each login, from the server or from the copy on the device.</summary>
/// <remarks>
/// A single job of the worker thread parses the configuration and reads or writes the copy. Because of this, the
/// player's state is parsed after the configuration.
/// </remarks>
public sealed partial class ConfigClientLogic(
    DynamicConfig config,
    StoredConfigReader copyReader,
    AsyncDeserialize deserialize,
    [Id("MetaSocket")] WebSocketClient client
) : IClientLogic
{
    public void Event(string jsonObject)
    {
        deserialize.ParseInBackground(jsonObject, Load, Apply);

        // Requests the states of the missions, because all missions are closed in a new configuration. They arrive as an
        // event, without a reply, and cannot be applied too early, because they are parsed after the configuration.
        client.SendMessage(nameof(RemoteEventName.missions_get), Json.Write(new SimpleStringDto()));
    }

    void Apply(DynamicConfig parsed)
    {
        // Mostly problems in the tables that did not prevent reading.
        foreach (string remark in parsed.Remarks)
            EngineConsole.Write(remark);
        config.UpdateConfig(parsed);
    }

    DynamicConfig Load(string push)
    {
        var pushed = Json.Read<ConfigJson>(push) ?? throw new InvalidDataException("The configuration push is empty.");
        bool isCopyCurrent = IsClientHashCorrect(pushed.hash);
        // If the configuration cannot be parsed, the next login must not use this copy, but download a new one.
        InvalidateCopy();

        // Also taken if it is not needed. Otherwise the next login could use it, when it is outdated.
        var readAhead = copyReader.TakeConfig();
        var parsed = isCopyCurrent
            ? readAhead ?? Json.Read<DynamicConfig>(LoadConfigFromPersistantData())
            : Json.Read<DynamicConfig>(pushed.cache ?? "");
        if (parsed == null)
            throw new InvalidDataException("The configuration is empty.");

        try
        {
            if (isCopyCurrent)
                SetHash(pushed.hash);
            else
                SaveLocalConfig(pushed);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            // Only reports the error, because the game can continue without the copy.
            parsed.Remarks.Add("The configuration could not be saved: " + e.Message);
        }
        return parsed;
    }
}
