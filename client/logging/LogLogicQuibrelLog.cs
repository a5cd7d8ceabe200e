/*
 * Fills in an empty command or message before passing the record to QuibrelLog, which drops a line
 * repeated within the same second.
 */
namespace Korvo.Logging;

/// <summary>Sends each record to the log collector.</summary>
public sealed class LogLogicQuibrelLog : LogLogicBase
{
    protected override void InternalLogImpl(LogCategory category, string message, LogParameters logParameters)
    {
        if (IsMute || !logParameters.IsSendQuibrelLog)
            return;
        // Without a command, the type's name is used, such as "GENERAL"; an empty message then
        // becomes that name, too.
        string command = string.IsNullOrEmpty(logParameters.LogCommand)
            ? logParameters.LogType.ToString()
            : logParameters.LogCommand;
        QuibrelLog.SendCustomLogMessage(
            category.ToString(),
            command,
            string.IsNullOrEmpty(message) ? command : message
        );
    }

    protected override void InternalLogImpl(LogCategory category, LogParameters logParameters, string[] data)
    {
        // Checked before joining, to avoid building a text that would be dropped.
        if (!IsMute && logParameters.IsSendQuibrelLog)
            InternalLogImpl(category, Join(data), logParameters);
    }
}
