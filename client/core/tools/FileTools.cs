namespace Korvo.Tools;

using System.Text;
using Korvo.Engine;
using Korvo.Logging;

/// <summary>Whole files at once; a failure is logged instead of thrown.</summary>
public static class FileTools
{
    public static bool CheckFileExists(string fileName) => File.Exists(fileName);

    /// <summary>Null when the file cannot be read.</summary>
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

    /// <summary>Null when there is no such file, or it cannot be read.</summary>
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

    /// <summary>Creates the file's folder if needed.</summary>
    public static void SaveFileString(string fileName, string data) => SaveFile(fileName, Encoding.UTF8.GetBytes(data));
}
