using Korvo.App;
using Korvo.Const;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.UI;
using Korvo.UI.LocalizationCompoponents;
using TaskFactory = Korvo.Tasks.TaskFactory;

/// <summary>Makes the next start of the game delete all downloaded content and download it again.</summary>
public sealed class ResetAllContentPopupView : BaseWindow
{
    /// <summary>A content version that no server ever has.</summary>
    const int NoVersion = -3;

    [Authored("question")]
    UniversalTextComponent _questionText;
    Player _player;
    TaskFactory _taskFactory;
    IPrefsStorageController _prefs;

    [Inject]
    void Init(Player player, TaskFactory taskFactory, IPrefsStorageController prefs)
    {
        _player = player;
        _taskFactory = taskFactory;
        _prefs = prefs;
    }

    public override void PrepareShow()
    {
        base.PrepareShow();
        string question = _player.IsInited.Value
            ? "reset_all_content_popup_view.question"
            : "reset_all_content_popup_view.question_login";
        _questionText.SetText(question.Translate());
    }

    public void ResetBundles()
    {
        _prefs.SaveInt(PlayerPrefsConst.CONTENT_VERSION_KEY, NoVersion);
        GameEventMessage.SendBack(Object);

        // On the sign-in screen, nothing restarts: the files are only loaded again at the next start.
        bool isSignedIn = _player.IsInited.Value;
        if (isSignedIn)
            _taskFactory.Create<Korvo.Tasks.RestartTask>().Start();
    }
}
