namespace Korvo.Tasks;

using Korvo.App;
using Korvo.Core;
using Korvo.Core.Content;
using Korvo.Engine;

/// <summary>Sets the player's language, and loads the texts that belong to the program.</summary>
public sealed class InitLocaleTask(GameMessenger gameMessenger, ClientSettingsController clientSettings)
    : BaseTask(gameMessenger)
{
    const string SYSTEM_LOCALE_FILE_NAME = "{0}locale";

    /// <summary>The address of the program's texts in the current language.</summary>
    public static string SystemLocaleAddress =>
        string.Format(SYSTEM_LOCALE_FILE_NAME, Localization.CurrentLanguage.LanguageCodeTwoLetters + "-");

    public override void Start()
    {
        base.Start();
        Localization.Init(clientSettings.CurrentLocalization);
        ResourceManager.Instance.Load<TextAsset>(SystemLocaleAddress).OnLoadComplete += task =>
            RunGuarded(() =>
            {
                if (task.Handle.Result is not { } programTexts)
                {
                    TaskError(TaskErrors.ContentUnavailable);
                    return;
                }
                Localization.UpdateSystemLocale(programTexts.Text);
                task.Release();
                TaskComplete();
            });
    }
}
