namespace Korvo.DevTools;

using Korvo.App;
using Korvo.Const;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Logging;
using Korvo.Settings;
using Korvo.Tasks;

/// <summary>The menu for testers: the console's aliases in sections, and buttons for client functions.</summary>
public sealed class CheatUI : Component
{
    /// <summary>Seconds between a command to the server and the restart, so that the command arrives first.</summary>
    const float RestartDelay = 2;
    const float FadedAlpha = 0.5f;

    [Authored("menu")]
    SceneObject _cheatPanel;

    [Authored("opener")]
    SceneObject _openPanel;

    [Authored("button")]
    ContentReference _templateButton;

    [Authored("sections")]
    Transform _menuContentTransform;

    [Authored("commands")]
    Transform _commandsContentTransform;

    [Authored("newCommand")]
    SceneObject _addNewCommandButton;

    [Authored("simulation")]
    SimPanel _simPanel;

    [Authored("editor")]
    NewCheatCommandPanel _newItemPanel;

    [Authored("panels")]
    ServerActionPanel _serverActionPanel;

    [Authored("question")]
    CheatUIDialogBox _dialogBox;

    [Authored("language")]
    Label _langText;

    [Authored("film")]
    Label _videoProdText;

    TemplateInstances _createdMenuGroupButtons;
    TemplateInstances _createdCommandButtons;
    CheatMenu _menu;

    /// <summary>The selected section; null if there is none.</summary>
    string _pressedButtonName;
    bool _isCheatPanelEnabled;

    SpecialReactiveProperty<QAConsole> _consoleHolder;
    GameMessenger _gameMessenger;
    ClientSettingsController _settings;
    VideoProductionMode _videoProductionMode;
    TaskFactory _taskFactory;
    Formulas _formulas;
    TowerStorage _tower;

    [Inject]
    void Construct(
        SpecialReactiveProperty<QAConsole> console,
        GameMessenger gameMessenger,
        ClientSettingsController settings,
        VideoProductionMode videoProductionMode,
        TaskFactory taskFactory,
        Formulas formulas,
        TowerStorage tower
    )
    {
        _consoleHolder = console;
        _gameMessenger = gameMessenger;
        _settings = settings;
        _videoProductionMode = videoProductionMode;
        _taskFactory = taskFactory;
        _formulas = formulas;
        _tower = tower;
    }

    QAConsole Console => _consoleHolder.Value.OrNull();

    protected override void Created()
    {
        _createdMenuGroupButtons = new(_templateButton, _menuContentTransform);
        _createdCommandButtons = new(_templateButton, _commandsContentTransform);
        ConsoleLogLogic.OnLogReceived += PrintLog;
    }

    protected override void Destroyed() => ConsoleLogLogic.OnLogReceived -= PrintLog;

    void PrintLog(string line) => Console?.Print(line);

    protected override void Frame()
    {
        // Cheats do not work in production realms. Soon after the start, this menu is removed there.
        if (Console is not { IsCheatsWork: true } console || console.IsNeedShowCheatPanel == _isCheatPanelEnabled)
            return;

        _isCheatPanelEnabled = console.IsNeedShowCheatPanel;
        if (_isCheatPanelEnabled)
            Close(); // The menu is closed at first. Only the button that opens it is visible.
        else
        {
            _openPanel.SetActive(false);
            _cheatPanel.SetActive(false);
        }
    }

    // ---- sections and commands ----

    public void Open()
    {
        _openPanel.SetActive(false);
        _cheatPanel.SetActive(true);
        InitMainMenu();
    }

    public void Close()
    {
        _openPanel.SetActive(true);
        _cheatPanel.SetActive(false);
        ShowLanguage(); // For the next time that the menu opens.
    }

    /// <summary>Shows all sections, and the commands of the first one.</summary>
    void InitMainMenu()
    {
        _menu = new(Console);
        var sections = _menu.Sections;
        _createdMenuGroupButtons.Show(
            sections.Count,
            (i, button) => FillButton(button, sections[i], isMenu: true, () => Select(sections[i]))
        );
        Select(sections.FirstOrDefault());
    }

    void FillButton(SceneObject button, string name, bool isMenu, Action act)
    {
        button.Name = name;
        button.FindDescendant("caption").GetComponent<Label>().Text = name;
        button.FindDescendant("main").GetComponent<Button>().Clicked += act;
        button.FindDescendant("edit").GetComponent<Button>().Clicked += () =>
            _newItemPanel.Open(isMenu, OnAddNewCommand, name, _menu.GetEntries(name));
        if (isMenu)
            ShowSelected(button); // While the template is loading, Select finds no buttons.
    }

    void ShowSelected(SceneObject button) =>
        button.GetComponent<CanvasGroup>().Alpha = button.Name == _pressedButtonName ? 1 : FadedAlpha;

    void Select(string section)
    {
        _pressedButtonName = section;
        foreach (var button in _createdMenuGroupButtons.All)
            ShowSelected(button);
        List<string> commands = section == null ? [] : _menu.GetEntries(section);
        _createdCommandButtons.Show(
            commands.Count,
            (i, button) =>
                FillButton(button, commands[i], isMenu: false, () => Console.Submit(commands[i], noPrint: true))
        );
        _addNewCommandButton.SetActive(section != null);
    }

    public void AddNewMenu() => _newItemPanel.Open(isMenu: true, OnAddNewCommand);

    public void AddNewCommand() => _newItemPanel.Open(isMenu: false, OnAddNewCommand);

    /// <summary>
    /// Called by the editor: saves or deletes a section, or a command of the selected section. Returns false if the name
    /// cannot be used, because a section and a command cannot have the same one.
    /// </summary>
    bool OnAddNewCommand(bool isMenu, string name, IReadOnlyList<string> lines, bool isDeleting)
    {
        string owner = isMenu ? CheatMenu.MainMenu : _pressedButtonName;
        if (isDeleting)
            _menu.Delete(owner, name);
        else if (!_menu.TrySave(owner, name, lines))
            return false;

        InitMainMenu();
        return true;
    }

    public void OpenServerActionPanel() =>
        _serverActionPanel.OpenServerPanel(
            script =>
            {
                if (!string.IsNullOrEmpty(script))
                    Console.LoadCheatData(script);
                InitMainMenu();
            },
            Console.GetCheatData()
        );

    // ---- functions of the client ----

    public void ShowConsoleWindow() => Console.ShowConsole();

    public void CopySessionId() => Device.Clipboard = QuibrelLog.GetSessionID;

    public void CopyModifiersToBuffer()
    {
        _formulas.CopyModifiersToBuffer();
        if (Device.Clipboard == "") // The player has no modifiers.
            _dialogBox.Show("tester.no_modifiers".Translate(), onOk: null, okText: "OK", cancelText: "");
    }

    public void ToggleTowerMissions() => _tower.ToggleTowerMissions();

    public void ToggleLogPrinting() => ConsoleLogLogic.ChangeLogMode();

    public void OpenSimPanel() => _simPanel.Object.SetActive(true);

    public void CloseSimPanel() => _simPanel.Object.SetActive(false);

    public void SkipTutorial() =>
        _dialogBox.Show(
            "Пропустить туториал?",
            () =>
            {
                Console.Submit("!adm skiptutor", noPrint: true);
                Clock.After(RestartDelay, () => _taskFactory.Create<RestartTask>().Start(), unscaled: true);
            },
            "OK",
            "Cancel"
        );

    /// <summary>Switches between the texts and their keys.</summary>
    public void DisableLocalization()
    {
        Localization.DisableLocalization = !Localization.DisableLocalization;
        _gameMessenger.RaiseEvent(new LocalizationUpdateSignal());
    }

    /// <summary>Switches between the names and the ids of items.</summary>
    public void ShowItemIds()
    {
        ItemBase.ShowIdRatherName = !ItemBase.ShowIdRatherName;
        _gameMessenger.RaiseEvent(new LocalizationUpdateSignal());
    }

    public void NextLanguage() => SwitchLanguage(next: true);

    public void PreviousLanguage() => SwitchLanguage(next: false);

    public void SwitchLanguage(bool next)
    {
        int count = Localization.ALL_LANGUAGES.Count;
        int current = _settings.GetValue(ClientSettingType.Language);
        int step = next ? 1 : -1;
        _settings.ChangeSetting(ClientSettingType.Language, (current + step + count) % count);
        ShowLanguage();
    }

    // Shows the selected language instead of the current one, which only changes when its texts are loaded.
    void ShowLanguage() =>
        _langText.Text = $"< {Localization.ALL_LANGUAGES.GetAt(_settings.GetValue(ClientSettingType.Language)).Key} >";

    /// <summary>Deletes the cached portraits of the heroes. They are rendered again when needed.</summary>
    public void DeleteAvatarCache() => DataFolder.Delete(Folders.Data + ResourceConst.AVATARS_PATH_NAME);

    public void VideoProdToggle()
    {
        _videoProductionMode.SetVideoProdMode(!_videoProductionMode.IsVideoProdMode);
        _videoProdText.Text = "Video production mode: " + (_videoProductionMode.IsVideoProdMode ? "On" : "Off");
    }
}
