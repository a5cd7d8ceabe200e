namespace Korvo.Tasks;

using Korvo.Core;
using Korvo.Core.Content;
using Korvo.Engine;
using Korvo.Settings;
using Korvo.Tools;

/// <summary>
/// Loads all texts of the current language: those of the program, the downloaded ones, and those that developers have
/// added in the file "editorLocalization".
/// </summary>
public sealed class UpdateLocaleTask(GameMessenger gameMessenger, SpecialReactiveProperty<GameConfig> gameConfig)
    : BaseTask(gameMessenger)
{
    const string EDITOR_LOCALE_FILENAME = "editorLocalization";

    readonly AsyncOperationList _asyncOperationList = new();

    /// <summary>The downloaded texts; empty if there are none.</summary>
    string _currentLocaleJson;
    string _systemLocaleJson;
    string _editorLocaleJson;

    public override void Start()
    {
        base.Start();
        string downloadedFile = string.Format(
            gameConfig.Value.LocalLocalizationFullPath,
            Localization.CurrentLanguage.LanguageCodeTwoLetters
        );
        _currentLocaleJson = FileTools.ReadFileString(downloadedFile) ?? "";

        _asyncOperationList.SetCompleteDelegate(OnAllLoaded);
        Load(EDITOR_LOCALE_FILENAME, text => _editorLocaleJson = text, "Cannot read editor localization");
        Load(InitLocaleTask.SystemLocaleAddress, text => _systemLocaleJson = text, "Cannot read system localization");
        _asyncOperationList.CanFinish(); // All loads are registered.
    }

    public override void Dispose()
    {
        base.Dispose();
        _asyncOperationList.Dispose();
        _currentLocaleJson = null;
        _systemLocaleJson = null;
        _editorLocaleJson = null;
    }

    void Load(string address, Action<string> onLoaded, string errorMessage) =>
        _asyncOperationList.RegisterDelegate(
            ResourceManager.Instance.Load<TextAsset>(address),
            task =>
            {
                if (task.Handle.Result is { } texts)
                    onLoaded(texts.Text);
                else
                    TaskError(errorMessage);
            }
        );

    void OnAllLoaded()
    {
        if (!IsStarted)
            return; // A file could not be loaded.
        // The later tables replace texts of the earlier ones.
        Localization.UpdateLocale(_systemLocaleJson, _currentLocaleJson, _editorLocaleJson);
        TaskComplete();
    }
}
