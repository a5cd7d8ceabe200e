namespace Korvo.Settings;

/// <summary>
/// Which collector the log goes to. It comes with the program, since the log begins before any content is loaded.
/// </summary>
public sealed class LogConfig
{
    public LogSettings[] LogsSettings = [];

    /// <summary>The id of the settings in use.</summary>
    public string CurrentLog;

    public sealed class LogSettings
    {
        public string Id;
        public string ProjectId;

        /// <summary>Host and port.</summary>
        public string Ip;
    }
}
