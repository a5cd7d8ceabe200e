using Korvo.Const;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Net;
using Korvo.Tasks;

/// <summary>Deletes the portraits on this device if the server has marked them as outdated.</summary>
public sealed class RemovePhotoTask(GameMessenger gameMessenger, HostController hostController)
    : BaseTask(gameMessenger)
{
    public override void Start()
    {
        base.Start();
        int serverVersion = hostController.CurrentConnectData.ClearAllPhoto;
        int storedVersion = Prefs.GetInt(PlayerPrefsConst.PHOTO_VERSION_KEY, ResourceConst.DEFAULT_PHOTO_VERSION);
        if (storedVersion == serverVersion)
        {
            TaskComplete();
            return;
        }

        // The server's versions start with 1, so only a new installation has not stored any.
        bool isNewInstallation = !Prefs.HasKey(PlayerPrefsConst.PHOTO_VERSION_KEY);
        try
        {
            if (!isNewInstallation)
                DataFolder.Delete(Folders.Data + ResourceConst.AVATARS_PATH_NAME);
        }
        catch (Exception e)
        {
            TaskError(e.Message);
            return;
        }

        Prefs.Set(PlayerPrefsConst.PHOTO_VERSION_KEY, serverVersion);
        Prefs.Flush();
        TaskComplete();
    }
}
