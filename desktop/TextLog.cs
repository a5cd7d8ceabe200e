namespace Korvo.Desktop;

using System.Text;

/// <summary>
/// A log file, which is emptied at each start and when it has become too long. On a full disk, lines are lost, but the
/// game continues.
/// </summary>
sealed class TextLog(string path) : IDisposable
{
    /// <summary>In bytes. Enough for more than a day of playing.</summary>
    const int MaxLength = 64 << 20;

    readonly FileStream _file = new(path, FileMode.Create, FileAccess.Write, FileShare.Read, bufferSize: 0);

    public void WriteLine(string line)
    {
        try
        {
            lock (_file)
            {
                if (_file.Length > MaxLength)
                    _file.SetLength(0);
                _file.Write(Encoding.UTF8.GetBytes(line + "\n"));
            }
        }
        catch (IOException) { } // The game continues on a full disk.
    }

    public void Dispose() => _file.Dispose();
}
