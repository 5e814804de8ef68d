namespace Game;

/// <summary>Shows a call or a conference. A screen that fails can't show that the devices are open, so the talk ends with it.</summary>
public abstract class Callscreen : Component
{
    protected abstract void show();

    protected abstract void endTalk();

    protected void showOrEnd()
    {
        try
        {
            show();
        }
        catch
        {
            endTalk();
            throw;
        }
    }
}
