namespace Korvo.DevTools;

using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.ErrorService;
using Korvo.Logging;
using Korvo.Net;
using Korvo.Remote;
using Korvo.Tools;
using Korvo.UI;

/// <summary>
/// The console for testers. It executes its own commands, and sends all others to the server. It also stores the
/// testers' key bindings and aliases. It works only in test realms.
/// </summary>
public sealed partial class QAConsole : InstantiationNotifier<QAConsole>
{
    public const string DEFAULT_CHEAT_PANEL = "QA";
    public const string SHOW_CHEAT_PANEL = "show_cheat_panel";
    const string Folder = "Console";
    const string StartFile = "AutoExec.txt";
    const string SavedFile = "SavedCommands.txt";

    /// <summary>The maximum number of commands that call each other in a row.</summary>
    const int MaxSubmitCallsCount = 1000;

    /// <summary>
    /// The maximum number of timers. Without it, an alias that waits and then calls itself twice would use up the
    /// memory.
    /// </summary>
    const int MaxTimers = 10_000;

    readonly OrderedDictionary<string, string> _binds = [];
    readonly OrderedDictionary<string, List<string>> _aliases = [];
    readonly List<string> _menuList = [];
    readonly List<string> _consoleText = [];
    readonly List<Timer> _timers = [];

    /// <summary>
    /// Commands for the server from the start files. They are sent when the client has connected to a test realm.
    /// </summary>
    readonly List<string> _pendingServerLines = [];

    RemoteCommunication _remoteCommunication;
    GameMessenger _gameMessenger;
    bool _debug;
    bool _bindsOn = true;
    bool _isNeedTryLoadDefaultPanel;
    int _maxStrings = 1000;

    [Inject]
    void Construct(
        RemoteCommunication remoteCommunication,
        GameMessenger gameMessenger,
        TimeoutsStorage timeoutsStorage,
        CacheDataController cache
    )
    {
        _remoteCommunication = remoteCommunication;
        _gameMessenger = gameMessenger;
        _additionalCommands["reset_popups_timeouts"] = _ => timeoutsStorage.ResetAll();
        _additionalCommands["watch_cache"] = _ => ToggleCacheWatch(cache);
        _gameMessenger.Subscribe<PlayerDataUpdateSignal>(OnPlayerDataUpdated);
    }

    /// <summary>Receives all lines that are not commands of the console.</summary>
    public Action<string> SendFunc { get; set; } = _ => { };

    public bool IsCheatsWork
    {
        get;
        set
        {
            field = value;
            if (!value)
                return;
            _pendingServerLines.ForEach(SendToServer);
            _pendingServerLines.Clear();
            TryLoadDefaultPanel();
        }
    }

    /// <summary>Whether the tools for testers are visible. The right mouse button shows and hides them.</summary>
    public bool IsNeedShowCheatPanel { get; private set; }

    static string Path => System.IO.Path.Combine(Folders.Data, Folder) + System.IO.Path.DirectorySeparatorChar;

    protected override void Started()
    {
        SendFunc = SendToServer;
        ResizeWindow();
        foreach (string line in ReadLines(StartFile))
            Submit(line, noPrint: true);

        if (File.Exists(Path + SavedFile))
        {
            foreach (string line in ReadLines(SavedFile))
                Submit(line, noPrint: true);
        }
        else
            _isNeedTryLoadDefaultPanel = true; // The server sends it when the client has connected.
    }

    protected override void Destroyed() => _gameMessenger.Unsubscribe<PlayerDataUpdateSignal>(OnPlayerDataUpdated);

    static string[] ReadLines(string file) =>
        File.Exists(Path + file) ? SafeFile.Read(Path + file, SplitLines) ?? [] : [];

    static string[] SplitLines(string text) => text.ReplaceLineEndings("\n").Split('\n');

    /// <summary>Sends the line as a chat message. If it is no command, it appears in the general channel.</summary>
    void SendToServer(string line)
    {
        if (IsCheatsWork)
            _remoteCommunication.InvokeEvent(RemoteEventName.chat, new SendChatMessageData { Message = line });
        else
            _pendingServerLines.Add(line);
    }

    /// <summary>Starts or stops printing all values that are written to the UI cache.</summary>
    void ToggleCacheWatch(CacheDataController cache)
    {
        if (cache.Debug != null)
        {
            cache.Debug = null;
            return;
        }
        cache.Debug = new(cache);
        cache.Debug.OnUpdate += name => Print($"{name}: {cache.Debug[name].CurrentCacheData}");
    }

    // ---- executing lines ----

    /// <summary>
    /// Everything that a submitted line has started, including timers. It is stopped after too many calls.
    /// </summary>
    sealed class CommandRun
    {
        public bool IsOver;
    }

    /// <param name="noPrint">If true, the line is not shown in the log.</param>
    /// <param name="callsCount">The number of lines that have called each other before this one.</param>
    public void Submit(string text, bool noPrint = false, int callsCount = 0) =>
        Submit(text, noPrint, callsCount, new CommandRun());

    void Submit(string text, bool noPrint, int callsCount, CommandRun run)
    {
        _stringIndex = 0;
        if (run.IsOver)
            return;
        if (callsCount > MaxSubmitCallsCount)
        {
            Stop(run);
            return;
        }
        if (string.IsNullOrEmpty(text))
            return;

        int comment = text.IndexOf("//", StringComparison.Ordinal);
        string line = (comment < 0 ? text : text[..comment]).Replace("\t", "");
        if (!noPrint || _debug)
            Print(line);

        var words = LineReader.SplitWords(line, _debug);
        if (words.Count > 0 && !Execute(words, callsCount, run))
            SendFunc(line);
        _input.Text = "";
    }

    void Stop(CommandRun run)
    {
        run.IsOver = true;
        Print("!!!to many calls!!!");
    }

    void RunAlias(List<string> entries, int callsCount, CommandRun run)
    {
        double delay = 0;
        for (int i = 0; i < entries.Count && !run.IsOver; i++)
        {
            double wait = ParseWait(entries[i]);
            if (wait > 0)
            {
                delay += wait;
                i++;
                if (i == entries.Count)
                    return;
            }

            string entry = entries[i];
            if (delay == 0)
                SubmitEntry(entry);
            else
                RunAfter(delay, () => SubmitEntry(entry), run);
        }

        void SubmitEntry(string entry)
        {
            callsCount++;
            Submit(entry, noPrint: true, callsCount, run);
        }
    }

    /// <summary>The seconds of a command such as "wait 1500"; 0 for any other line.</summary>
    static double ParseWait(string entry)
    {
        const double defaultSeconds = 0.5;
        var words = LineReader.SplitWords(entry);
        if (words is ["wait", var length] && IsInteger(length, out int milliseconds))
            return milliseconds / 1000.0;
        return words is ["wait", ..] ? defaultSeconds : 0;
    }

    // ---- timers ----

    sealed record Timer(Action Func, double EndTime);

    void RunAfter(double seconds, Action func, CommandRun run)
    {
        if (_timers.Count < MaxTimers)
            _timers.Add(new(RunUnlessStopped, Clock.Time + seconds));
        else
            Stop(run);

        void RunUnlessStopped()
        {
            if (!run.IsOver)
                func();
        }
    }

    void RunTimers()
    {
        for (int i = 0; i < _timers.Count; )
        {
            var timer = _timers[i];
            if (timer.EndTime >= Clock.Time)
            {
                i++;
                continue;
            }
            _timers.RemoveAt(i);
            timer.Func();
        }
    }

    // ---- binds and aliases ----

    /// <summary>The binds and aliases, as the commands that create them.</summary>
    public string GetCheatData() =>
        string.Concat([
            .. _binds.Select(bind => $"bind {bind.Key} {Quote(bind.Value)}\n"),
            .. from alias in _aliases
            where alias.Value.Count > 0
            select $"alias {alias.Key}{string.Concat(alias.Value.Select(entry => " " + Quote(entry)))}\n",
        ]);

    static string Quote(string text) => text.Contains(' ') ? $"\"{text}\"" : text;

    public void Save() => FileTools.SaveFileString(Path + SavedFile, GetCheatData());

    /// <summary>Replaces all binds and aliases by those of the script.</summary>
    public void LoadCheatData(string text)
    {
        _binds.Clear();
        _aliases.Clear();
        _menuList.Clear();
        foreach (string line in (text ?? "").Split('\n'))
            Submit(line, noPrint: true);
        Save();
    }

    void OnPlayerDataUpdated(PlayerDataUpdateSignal signal)
    {
        IsNeedShowCheatPanel = Prefs.GetInt(SHOW_CHEAT_PANEL) == 1;
        TryLoadDefaultPanel();
    }

    void TryLoadDefaultPanel()
    {
        if (!_isNeedTryLoadDefaultPanel || !IsCheatsWork)
            return;
        _isNeedTryLoadDefaultPanel = false;
        _remoteCommunication.InvokeEvent(
            RemoteEventName.adm_macros_get,
            new SimpleStringDto { Data = DEFAULT_CHEAT_PANEL },
            OnGetDefalultPanelComplete
        );
    }

    void OnGetDefalultPanelComplete(RemoteModel reply)
    {
        if (TryGetPanelScript(reply, out string script) && IsAlive)
            LoadCheatData(script);
    }

    /// <summary>
    /// Gets the script from the reply. If the reply is an error, shows the error to the tester and returns false.
    /// </summary>
    internal static bool TryGetPanelScript(RemoteModel reply, out string script)
    {
        var panel = reply as CheatPanelLoadResultModel;
        script = panel?.PanelData;
        if (reply.Error == ServerError.OK)
            return panel != null;

        VantorLog.LogError(LogCategory.REMOTE, $"The command panel could not be loaded: {reply.Error}");
        Error.ShowError(reply.Body, title: reply.Error);
        return false;
    }

    // ---- every frame ----

    protected override void Frame()
    {
        if (!IsCheatsWork)
            return;

        if (PlayerInput.WasButtonReleased(PointerButton.Right))
        {
            IsNeedShowCheatPanel = !IsNeedShowCheatPanel;
            Prefs.Set(SHOW_CHEAT_PANEL, IsNeedShowCheatPanel ? 1 : 0);
        }

        // The backquote opens the window. Other keys in the same frame may already belong to the text in the window.
        bool isTyping = IsTextFieldSelected || PlayerInput.WasKeyPressed(Key.Backquote);
        if (!isTyping)
        {
            if (PlayerInput.WasKeyPressed(Key.T))
                SendFunc("!adm speedup");
            if (PlayerInput.WasKeyPressed(Key.W))
                SendFunc("!adm win");
        }

        if (IsNeedShowCheatPanel)
        {
            bool isWindowOpen = UpdateWindowStatus();
            if (!isWindowOpen)
                RunBinds();
            RunTimers();
        }
        ShowWindow(); // Hides it while the console is closed.
    }

    static bool IsTextFieldSelected =>
        UiInput.FocusedObject is { } focused && focused && focused.GetComponent<TextField>() != null;

    /// <summary>Opens or closes the window. Returns true while it is open: key bindings are then ignored.</summary>
    bool UpdateWindowStatus()
    {
        if (PlayerInput.WasKeyPressed(Key.Backquote))
            Status = ConsoleStatus.Console;
        else if (Status == ConsoleStatus.Off)
            return false;
        foreach (char closing in ClosingLetters)
        {
            if (!_input.Text.Contains(closing))
                continue;
            _input.Text = _input.Text.Replace($"{closing}", "");
            Status = ConsoleStatus.Off;
        }
        return Status == ConsoleStatus.Console;
    }

    void RunBinds()
    {
        foreach (var e in PlayerInput.Events)
        {
            if (e.Kind != InputKind.KeyDown || e.IsRepeated)
                continue;
            foreach (var (name, line) in _binds.ToArray())
                if (IsBoundKey(e.Key, name) && (_bindsOn || line.Contains("binds_on")))
                    Submit(line);
        }
    }

    /// <summary>
    /// Whether a key binding is for this key. The name is that of a <see cref="Key"/>, or a single digit.
    /// </summary>
    static bool IsBoundKey(Key key, string name)
    {
        string keyName = char.IsAsciiDigit(name[0]) ? "D" + name : name;
        return Enum.TryParse(keyName, ignoreCase: true, out Key boundKey) && boundKey == key;
    }
}
