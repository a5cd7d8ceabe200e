namespace Korvo.Tasks;

using Korvo.App;
using Korvo.Const;
using Korvo.Core;
using Korvo.Core.Content;
using Korvo.Engine;
using Korvo.Logging;
using Korvo.Net;
using Korvo.Settings;

/// <summary>
/// Deletes everything that was downloaded, and resets the settings, if the server has changed the
/// <see cref="ConnectData.ClearAllVersion"/>.
/// </summary>
public sealed class RemoveContentTask(
    GameMessenger gameMessenger,
    SpecialReactiveProperty<GameConfig> gameConfig,
    HostController hostController,
    ClientSettingsController clientSettings,
    TaskFactory taskFactory,
    ResourceCatalogSettings catalogSettings
) : BaseTask(gameMessenger)
{
    public override void Start()
    {
        base.Start();
        // A new installation has no version yet, and nothing to delete.
        int deviceVersion = Prefs.GetInt(PlayerPrefsConst.CONTENT_VERSION_KEY, ServerVersion);
        // The content system must close the packs first, because some platforms cannot delete open files.
        if (deviceVersion != ServerVersion)
            ContentSystem.CleanCache(all: true).Completed += _ => DeleteContentAndSettings();
        else
            Finish(isWiped: false);
    }

    int ServerVersion => hostController.CurrentConnectData.ClearAllVersion;

    void DeleteContentAndSettings()
    {
        try
        {
            RemovePacks();
            RemoveTexts();
            VantorLog.LogDebug(LogCategory.INIT, "Reset config hash");
            Prefs.Delete(PlayerPrefsConst.CONFIG_HASH_KEY);
            ResetSettings();
        }
        catch (Exception e)
        {
            TaskError(e.Message);
            return;
        }
        Finish(isWiped: true);
    }

    void Finish(bool isWiped)
    {
        Prefs.Set(PlayerPrefsConst.CONTENT_VERSION_KEY, ServerVersion);
        if (isWiped)
            Prefs.Set(PlayerPrefsConst.ASK_ABOUT_MAIN_CONTENT_DOWNLOAD, 1);
        Prefs.Flush();
        TaskComplete();
    }

    void RemovePacks()
    {
        string folder = gameConfig.Value.LocalBundlesFullPath;
        VantorLog.LogDebug(LogCategory.INIT, "Remove bundles folder " + folder);
        DataFolder.Delete(folder);
        catalogSettings.DeleteLocalFiles();
    }

    void RemoveTexts()
    {
        VantorLog.LogDebug(LogCategory.INIT, "Remove locale folder");
        DataFolder.Delete(Path.GetDirectoryName(gameConfig.Value.LocalLocalizationVersionFullPath));
    }

    void ResetSettings()
    {
        Prefs.Delete(PlayerPrefsConst.CLIENT_SETTINGS);
        Prefs.Delete(PlayerPrefsConst.CLIENT_SCORE_TASK);
        clientSettings.ReloadLocalSettings();
        taskFactory.Create<GetDeviceScoreTask>().Start(); // Selects the graphics settings again.
    }
}
