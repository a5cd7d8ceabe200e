namespace Korvo.Tasks;

using Korvo.App;
using Korvo.Core;
using Korvo.Core.Content;
using Korvo.Engine;

/// <summary>Chooses the player's language and loads the texts that came with the program.</summary>
public sealed class InitLocaleTask(GameMessenger gameMessenger, ClientSettingsController clientSettings)
    : BaseTask(gameMessenger)
{
    const string SYSTEM_LOCALE_FILE_NAME = "{0}locale";

    /// <summary>Where the program's own texts of the current language are.</summary>
    public static string SystemLocaleAddress =>
        string.Format(SYSTEM_LOCALE_FILE_NAME, Localization.CurrentLanguage.LanguageCodeTwoLetters + "-");

    public override void Start()
    {
        base.Start();
        Localization.Init(clientSettings.CurrentLocalization);
        ResourceManager.Instance.Load<TextAsset>(SystemLocaleAddress).OnLoadComplete += task =>
            Try(() =>
            {
                if (task.Handle.Result is not { } texts)
                {
                    TaskError(TaskErrors.ContentUnavailable, false);
                    return;
                }
                Localization.UpdateSystemLocale(texts.Text);
                task.Release();
                TaskComplete();
            });
    }
}
