/*
 * Tells from video credit or membership whether an account may invite to a call.
 */
namespace Server;

public sealed partial class Account
{
    public bool MayCall(DateTimeOffset now) => HasVideoCredit(now) || IsMember(now);
}
