namespace Storage;

// A copy lies beside the file, for what can't be read any more after an accident. It is made while the database is in use.
public sealed partial class Database
{
    CopyInSteps? _copying;

    /// <summary>
    /// Begins a new copy, or copies a little more. False once nothing is left to copy: then <see cref="KeepCopy"/> has to finish it
    /// before the next can begin.
    /// </summary>
    public bool CopyFurther()
    {
        if (_file is null || !IsSaved)
            return false;
        try
        {
            _copying ??= _file.BeginCopy(_connection);
            if (_copying.Continue())
                return true;
            _copying.Dispose();
            _copying = null;

            // Even without its log the file is as new as the copy.
            _file.MoveLog(_connection);
        }
        catch (Exception fault) when (fault.IsOfDisk())
        {
            _tell(DiskTrouble.NoCopy, $"The copy beside {_file.Path} can't be renewed: {fault.Reason()}.");
            DropCopy();
        }

        return false;
    }

    /// <summary>
    /// Checks the new copy and puts it in the old one's place. That takes a while, and may run beside everything else.
    /// False if it is damaged. Then the old one stays, and the database needs to <see cref="Mend"/>.
    /// </summary>
    public bool KeepCopy()
    {
        try
        {
            return _file?.KeepCopy() != false;
        }
        catch (Exception fault) when (fault.IsOfDisk())
        {
            return true;
        }
    }

    void DropCopy()
    {
        if (_copying is null)
            return;
        _copying.Dispose();
        _copying = null;
        _file!.DropCopy();
    }
}
