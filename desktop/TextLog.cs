namespace Korvo.Desktop;

using System.Text;

/// <summary>
/// A file of lines that begins anew with each start. A full disk loses lines, but does not stop the game.
/// </summary>
sealed class TextLog(string path) : IDisposable
{
    readonly FileStream _file = new(path, FileMode.Create, FileAccess.Write, FileShare.Read, bufferSize: 0);

    public void Write(string line)
    {
        try
        {
            lock (_file)
                _file.Write(Encoding.UTF8.GetBytes(line + "\n"));
        }
        catch (IOException) { }
    }

    public void Dispose() => _file.Dispose();
}
