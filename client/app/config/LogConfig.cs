namespace Korvo.Settings;

/// <summary>The address of the log collector. It is built in, as logging starts before content is loaded.</summary>
public sealed class LogConfig
{
    public LogSettings[] LogsSettings = [];

    /// <summary>The id of the current settings.</summary>
    public string CurrentLog;

    public sealed class LogSettings
    {
        public string Id;
        public string ProjectId;

        /// <summary>The host and the port, as "host:port".</summary>
        public string Ip;
    }
}
