namespace Korvo.Desktop;

using System.Text;

/// <summary>
/// A file of lines that begins anew with each start, and when it has grown too long. A full disk loses lines, but does
/// not stop the game.
/// </summary>
sealed class TextLog(string path) : IDisposable
{
    /// <summary>In bytes: a day and more of playing.</summary>
    const int Longest = 64 << 20;

    readonly FileStream _file = new(path, FileMode.Create, FileAccess.Write, FileShare.Read, bufferSize: 0);

    public void Write(string line)
    {
        try
        {
            lock (_file)
            {
                if (_file.Length > Longest)
                    _file.SetLength(0);
                _file.Write(Encoding.UTF8.GetBytes(line + "\n"));
            }
        }
        catch (IOException) { }
    }

    public void Dispose() => _file.Dispose();
}
