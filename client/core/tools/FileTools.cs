namespace Korvo.Tools;

using System.Text;
using Korvo.Engine;
using Korvo.Logging;

/// <summary>Reads and writes whole files. Errors are logged, not thrown.</summary>
public static class FileTools
{
    public static bool CheckFileExists(string fileName) => File.Exists(fileName);

    /// <summary>Returns null if the file cannot be read.</summary>
    public static byte[] ReadFile(string fileName)
    {
        try
        {
            return File.ReadAllBytes(fileName);
        }
        catch (Exception e)
        {
            VantorLog.LogError(LogCategory.SYSTEM, e.Message);
            return null;
        }
    }

    /// <summary>Returns null if the file does not exist or cannot be read.</summary>
    public static string ReadFileString(string fileName) =>
        CheckFileExists(fileName) && ReadFile(fileName) is { } bytes
            ? Encoding.UTF8.GetString(bytes).TrimStart('\uFEFF')
            : null;

    public static void SaveFile(string fileName, byte[] bytes)
    {
        try
        {
            SafeFile.Write(fileName, bytes);
        }
        catch (Exception e)
        {
            VantorLog.LogError(LogCategory.SYSTEM, e.Message);
        }
    }

    /// <summary>Writes a text file. Creates its folder if necessary.</summary>
    public static void SaveFileString(string fileName, string data) => SaveFile(fileName, Encoding.UTF8.GetBytes(data));
}
