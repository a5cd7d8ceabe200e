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
        bool isKnown = Prefs.HasKey(PlayerPrefsConst.PHOTO_VERSION_KEY);
        int version = hostController.CurrentConnectData.ClearAllPhoto;
        if (Prefs.GetInt(PlayerPrefsConst.PHOTO_VERSION_KEY, ResourceConst.DEFAULT_PHOTO_VERSION) != version)
        {
            try
            {
                if (isKnown)
                    DataFolder.Delete(Folders.Data + ResourceConst.AVATARS_PATH_NAME);
            }
            catch (Exception e)
            {
                TaskError(e.Message, false);
                return;
            }
            Prefs.Set(PlayerPrefsConst.PHOTO_VERSION_KEY, version);
            Prefs.Flush();
        }
        TaskComplete();
    }
}
