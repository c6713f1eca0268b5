#!/usr/bin/env bash
# Brings the libraries that Velmora stands on, made for 64-bit ARM, into build/phone-libraries.
# They come from where this machine has its own packages, but nothing is installed here, and its apt takes no note.
set -euo pipefail
cd "$(dirname "$0")/../.."
folder=build/phone-libraries
wanted="$(grep -h ^lib packages/play.txt packages/check.txt) libstdc++-$(g++ -dumpversion)-dev"
[ "$wanted" != "$(cat $folder/wanted 2>/dev/null)" ] || exit 0

echo "Fetching libraries for a phone's processor"
new=$PWD/$folder.new apt=$PWD/$folder.apt
rm -rf $folder "$new" "$apt"
mkdir -p "$new" "$apt"
touch "$apt/status"
arm_apt() {
    apt-get -qq -o APT::Architecture=arm64 -o Dir::State="$apt" -o Dir::State::status="$apt/status" \
        -o Dir::Cache="$apt" "$@"
}
arm_apt update
arm_apt install --no-install-recommends --download-only $wanted >/dev/null

find "$apt/archives" -name '*.deb' -print0 | xargs -0 -P "$(nproc)" -I{} dpkg-deb -x {} "$new"
[ -e "$new/lib" ] || ln -s usr/lib "$new/lib"  # since Debian 13, only a link that no library brings
# Links that begin with / would lead out of here.
find "$new" -lname '/*' -printf '%l %p\n' | while read -r target link; do ln -sfnr "$new$target" "$link"; done
# A phone's tools keep these beside the kernel's headers.
java=$(dirname "$(realpath "$(command -v javac)")")/..
cp "$java"/include/{jni.h,linux/jni_md.h} "$new/usr/include"

# Whole only now: an interrupted run begins anew.
echo "$wanted" >"$new/wanted"
mv "$new" $folder
rm -rf "$apt"
